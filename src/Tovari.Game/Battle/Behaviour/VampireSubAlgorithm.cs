namespace Tovari;

/// <summary>Infects what the unit attacks; units rise from the infected when they fall.</summary>
public partial class VampireSubAlgorithm : SubAlgorithm
{
    /// <summary>The infection that one element carries.</summary>
    public partial class ParasiteData : IComparable<ParasiteData>
    {
        /// <summary>Above 0 when the other one takes this one's place.</summary>
        public int CompareTo(ParasiteData? other) => throw new NotImplementedException();

        public void LogicUpdate() => throw new NotImplementedException();
    }
}
