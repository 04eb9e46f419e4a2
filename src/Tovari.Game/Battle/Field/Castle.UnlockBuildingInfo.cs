namespace Tovari;

public partial class Castle
{
    /// <summary>What the next castle level allows more of.</summary>
    public class UnlockBuildingInfo
    {
        public int Count { get; set; }

        /// <summary>Not one may stand yet.</summary>
        public bool IsNewBuilding { get; set; }

        public bool IsActive => Count > 0;
    }
}
