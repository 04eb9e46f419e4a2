using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>The current raid map, and the difficulty of the fort that the player attacks.</summary>
public static class RaidBossEventMapCache
{
    public static RaidBossEventMap? CurrentMap => CurrentSelection.Map;

    public static Difficulty? CurrentDifficulty => CurrentSelection.Difficulty;

    /// <summary>Id of the map that was attacked last. <see cref="Clear"/> keeps it, so that the map can open again after the battle.</summary>
    public static long? AttackedMapId => CurrentSelection.AttackedMapId;

    private static Selection CurrentSelection => World.Current.State<Selection>();

    /// <summary>Also clears the difficulty that was selected for the previous map.</summary>
    public static void SetCurrentMap(RaidBossEventMap raidBossEventMap)
    {
        if (CurrentMap != null)
            Clear();
        CurrentSelection.Map = raidBossEventMap;
    }

    /// <summary>Called when the player begins a battle on the current map.</summary>
    public static void SetDifficulty(Difficulty difficulty) => (CurrentSelection.Difficulty, CurrentSelection.AttackedMapId) = (difficulty, CurrentSelection.Map?.MapId);

    public static void Clear() => (CurrentSelection.Map, CurrentSelection.Difficulty) = (null, null);

    private class Selection
    {
        public RaidBossEventMap? Map { get; set; }

        public Difficulty? Difficulty { get; set; }

        public long? AttackedMapId { get; set; }
    }
}
