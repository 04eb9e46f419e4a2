using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>The raid map that is shown or attacked, and the difficulty of the fort that the player attacks.</summary>
public static class RaidBossEventMapCache
{
    public static RaidBossEventMap? CurrentMap => Selected.Map;

    public static Difficulty? CurrentDifficulty => Selected.Difficulty;

    /// <summary>Id of the map that was attacked last. <see cref="Clear"/> keeps it, so that the map can open again after the battle.</summary>
    public static long? AttackedMapId => Selected.AttackedMapId;

    private static Selection Selected => World.Current.State<Selection>();

    /// <summary>Also clears the difficulty that was selected for the previous map.</summary>
    public static void SetCurrentMap(RaidBossEventMap raidBossEventMap)
    {
        if (CurrentMap != null)
            Clear();
        Selected.Map = raidBossEventMap;
    }

    /// <summary>Called when the player begins a battle on the current map.</summary>
    public static void SetDifficulty(Difficulty difficulty) => (Selected.Difficulty, Selected.AttackedMapId) = (difficulty, Selected.Map?.MapId);

    public static void Clear() => (Selected.Map, Selected.Difficulty) = (null, null);

    private class Selection
    {
        public RaidBossEventMap? Map { get; set; }

        public Difficulty? Difficulty { get; set; }

        public long? AttackedMapId { get; set; }
    }
}
