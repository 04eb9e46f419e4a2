namespace Tovari.Server;

/// <summary>Starts upgrades of buildings in a town, as an active player would.</summary>
public static class TownUpgrades
{
    /// <param name="step">1 for all elements of the town, 2 for every second one.</param>
    public static void Start(Field field, int step)
    {
        for (var i = 0; i < field.MapElements.Count; i += step)
        {
            if (field.MapElements[i] is var element && element.IsCompleted() && element.GetUpgradeMaster() != null)
                element.StartUpgrade();
        }
    }
}
