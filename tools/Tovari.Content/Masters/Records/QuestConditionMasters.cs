namespace Tovari.Content;

/// <summary>Reads quest conditions. The key of their counter is computed from the type and the parameters.</summary>
internal sealed class QuestConditionMasters : TableMasterReader<QuestConditionMaster>
{
    /// <summary>The types of condition whose first parameter is written as a name, with the enum that contains the names.</summary>
    private static readonly Dictionary<QuestConditionType, Type> ParameterEnums = new()
    {
        [QuestConditionType.EvolutionLevel] = typeof(CardElement),
        [QuestConditionType.MapTypeLevel] = typeof(MapType),
        [QuestConditionType.BreakBuildingByMulti] = typeof(MapType),
        [QuestConditionType.StealResource] = typeof(ResourceType),
        [QuestConditionType.TeamCard] = typeof(CardRarity),
        [QuestConditionType.WinByOnlyElementDeck] = typeof(CardElement),
        [QuestConditionType.BranchDestroyedBuilding] = typeof(CardBranch),
    };

    protected override void DeriveFields(MasterEntry entry)
    {
        var type = entry.Read(nameof(QuestConditionMaster.ConditionType), QuestConditionType.PlayTime);
        var parameters = entry.Read<string[]>("Parameters", [])
            .Select((text, i) => ReadParameter(entry, text, i == 0 ? ParameterEnums.GetValueOrDefault(type) : null));
        entry.SetComputed(nameof(QuestConditionMaster.ConditionId), $"{QuestConditionMaster.CalculateConditionId(type, [.. parameters])}");
    }

    private static int ReadParameter(MasterEntry entry, string text, Type? enumType)
    {
        try
        {
            return Convert.ToInt32(MasterValues.Parse(text, enumType ?? typeof(int)));
        }
        catch (FormatException error)
        {
            entry.Report("Parameters", error.Message);
            return 0;
        }
    }
}
