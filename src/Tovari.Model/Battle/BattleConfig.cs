namespace Tovari;

/// <summary>The battle settings that the server sends with the login.</summary>
[WireType]
public class BattleConfigData
{
    /// <summary>Lower limits for the change of the attacker's trophies in one battle, by stars won.</summary>
    public Dictionary<int, int> TrophyDownLimitToOneTime { get; set; } = [];
}

/// <summary>Keeps the battle settings of the session.</summary>
public class BattleConfig
{
    public static BattleConfig Instance => SessionState.Current.BattleConfig;

    /// <summary>Until a server sends its settings, attackers lose no trophies.</summary>
    public BattleConfigData Config { get; private set; } = new() { TrophyDownLimitToOneTime = { [0] = 0, [1] = 0, [2] = 0, [3] = 0 } };

    public void Initialize(BattleConfigData config) => Config = config;
}
