using System.Runtime.Serialization;

namespace Tovari;

/// <summary>All data that is needed to repeat a battle.</summary>
[WireType]
public class Replay : ISerializable
{
    public Replay()
    {
    }

    public Replay(EventRecorder eventRecorder, int selectedTeam, int rngSeed, DateTime startTime)
    {
        (EventRecorder, SelectedTeam, StartTime) = (eventRecorder, selectedTeam, startTime);
        VerInfo = new() { rngSeed = rngSeed, version = Masters.VERSION };
    }

    protected Replay(SerializationInfo info, StreamingContext context)
    {
        SelectedTeam = info.GetInt32("s");
        VerInfo = (VersionInfo)info.GetValue("v", typeof(VersionInfo))!;
        AttackingPlayer = (Player?)info.GetValue("ai", typeof(Player));
        AttackedPlayer = (Player?)info.GetValue("ad", typeof(Player));
        // GetDateTime would convert it to local time.
        StartTime = (DateTime)info.GetValue("t", typeof(DateTime))!;
        EventRecorder = (EventRecorder?)info.GetValue("e", typeof(EventRecorder));
    }

    public VersionInfo VerInfo { get; }

    /// <summary>The index of the attacker's team.</summary>
    public int SelectedTeam { get; }

    public Player? AttackingPlayer { get; private set; }

    /// <summary>The defender, with the base that was attacked.</summary>
    public Player? AttackedPlayer { get; private set; }

    public DateTime StartTime { get; }

    public EventRecorder? EventRecorder { get; set; }

    public void SetPlayers(Player attacking, Player attacked) => (AttackingPlayer, AttackedPlayer) = (attacking, attacked);

    public void GetObjectData(SerializationInfo info, StreamingContext context)
    {
        info.AddValue("ai", AttackingPlayer);
        info.AddValue("ad", AttackedPlayer);
        info.AddValue("v", VerInfo);
        info.AddValue("s", SelectedTeam);
        info.AddValue("e", EventRecorder);
        info.AddValue("t", StartTime);
    }

    [WireType]
    public struct VersionInfo
    {
        public int rngSeed;

        /// <summary>The version of the masters with which the battle was fought.</summary>
        public int version;
    }
}

/// <summary>The server's response to a request for a replay.</summary>
[WireType]
public class ReplayData
{
    public Replay? Replay { get; set; }
}

/// <summary>Replay and final field of a battle, for checking its result. Not used at present.</summary>
[WireType]
public class BattleEndCheckData
{
    public Replay? Replay { get; set; }

    public Field? Field { get; set; }
}
