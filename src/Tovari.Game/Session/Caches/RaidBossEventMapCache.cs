using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>The raid map that the player has opened or attacks, and the difficulty of the fort that he attacks.</summary>
public static class RaidBossEventMapCache
{
    public static RaidBossEventMap? CurrentMap => Present.Map;

    public static Difficulty? CurrentDifficulty => Present.Difficulty;

    /// <summary>The map of the last battle. <see cref="Clear"/> keeps it, so that the player can return to the map.</summary>
    public static long? AttackedMapId => Present.AttackedMapId;

    private static Choice Present => World.Current.State<Choice>();

    /// <summary>Also clears the difficulty that was selected for the previous map.</summary>
    public static void SetCurrentMap(RaidBossEventMap raidBossEventMap)
    {
        if (CurrentMap != null)
            Clear();
        Present.Map = raidBossEventMap;
    }

    /// <summary>Called when a battle begins.</summary>
    public static void SetDifficulty(Difficulty difficulty) => (Present.Difficulty, Present.AttackedMapId) = (difficulty, Present.Map?.MapId);

    public static void Clear() => (Present.Map, Present.Difficulty) = (null, null);

    private class Choice
    {
        public RaidBossEventMap? Map { get; set; }

        public Difficulty? Difficulty { get; set; }

        public long? AttackedMapId { get; set; }
    }
}
