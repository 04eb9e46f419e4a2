using Tovari.Engine;

namespace Velmora.RaidBossEvent;

/// <summary>The map that the player has open or attacks, and the fort whose battle is being set up.</summary>
public static class RaidBossEventMapCache
{
    public static RaidBossEventMap? CurrentMap => Present.Map;

    public static Difficulty? CurrentDifficulty => Present.Difficulty;

    /// <summary>The map of the last battle that was set up. It outlasts the rest, to lead the player back there.</summary>
    public static long? AttackedMapId => Present.AttackedMapId;

    private static Choice Present => World.Current.State<Choice>();

    /// <summary>A difficulty that was chosen for another map doesn't count for this one.</summary>
    public static void SetCurrentMap(RaidBossEventMap raidBossEventMap)
    {
        if (CurrentMap != null)
            Clear();
        Present.Map = raidBossEventMap;
    }

    /// <summary>For a battle that begins now.</summary>
    public static void SetDifficulty(Difficulty difficulty) => (Present.Difficulty, Present.AttackedMapId) = (difficulty, Present.Map?.MapId);

    public static void Clear() => (Present.Map, Present.Difficulty) = (null, null);

    private class Choice
    {
        public RaidBossEventMap? Map { get; set; }

        public Difficulty? Difficulty { get; set; }

        public long? AttackedMapId { get; set; }
    }
}
