namespace Tovari;

/// <summary>An ability that one general has learned.</summary>
public partial class GeneralAbility
{
    public GeneralAbilityType Type => throw new NotImplementedException();

    /// <summary>It reloads from the end of the battle on.</summary>
    public void SetUsed(DateTime battleEndTime) => throw new NotImplementedException();

    public void UseBy(BattlePlayer battlePlayer) => throw new NotImplementedException();
}
