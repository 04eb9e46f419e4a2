using Velmora.RaidBossEvent;

namespace Tovari.Server;

/// <summary>
/// Lets simulated players take part in the raid event: they plan maps that users can join, and help users who have called for help.
/// </summary>
internal sealed class RaidBossHelpers(GameServer server)
{
    /// <summary>Number of simulated players who each keep a map open for users.</summary>
    private const int MAPS_KEPT_OPEN = 2;

    private const int MIN_HELPERS = 3;

    /// <summary>Number of attacks by simulated players that are enough to defeat a map.</summary>
    private const int ATTACKS_TO_WIN = 12;

    private static readonly Difficulty[] fortDifficulties = [Difficulty.Easy, Difficulty.Normal, Difficulty.Hard];

    private RaidBossMaps RaidBossMaps => new(server);

    private List<Account> Helpers => [.. server.Accounts.All.Where(static account => account.IsSimulated)];

    public void Update()
    {
        if (RaidBossEventMaster.GetCurrent()?.IsPlayable() != true || Helpers is not { Count: > 0 } helpers)
            return;
        var raids = server.GetState<RaidBossBook>().Maps.Values.Where(raid => RaidBossMaps.GetMapForUser(raid, raid.OwnerId).CanJoin()).ToList();
        foreach (var owner in helpers.Take(MAPS_KEPT_OPEN).Where(owner => !raids.Exists(raid => raid.OwnerId == owner.Id)))
            PlanOpenMap(owner);
        // Simulated players attack only maps that a real user has joined.
        foreach (var raid in raids.Where(raid => raid.Called != null && raid.Members.Keys.Any(id => server.Accounts.Find(id)?.IsSimulated == false)))
            AttackMap(raid, ChooseHelper(raid, helpers));
    }

    /// <summary>Chooses a new helper for each attack until <see cref="MIN_HELPERS"/> have joined the map, and then any helper.</summary>
    private static Account ChooseHelper(RaidedMap raid, List<Account> helpers)
    {
        var newHelpers = helpers.FindAll(helper => !raid.Members.ContainsKey(helper.Id));
        var candidates = newHelpers.Count > 0 && helpers.Count - newHelpers.Count < MIN_HELPERS ? newHelpers : helpers;
        return candidates[RandomUtils.RangeNonSync(0, candidates.Count)];
    }

    /// <summary>Creates a map with a raid level from 1 to 3, and calls for help so that users can join it.</summary>
    private void PlanOpenMap(Account owner)
    {
        var raid = RaidBossMaps.Add(owner.Id, 1 + (int)(owner.Id % 3), Master<RaidBossEventMapType>.GetList().First(static type => type.AppearanceRate > 0).Id);
        raid.Called = TimeService.UtcNow;
        RaidBossMaps.Join(owner, raid.Id);
    }

    private void AttackMap(RaidedMap raid, Account helper)
    {
        if (RaidBossMaps.Join(helper, raid.Id) == RaidBossParticipationResult.SUCCESS)
            RaidBossMaps.AddDamage(raid, helper, fortDifficulties[RandomUtils.RangeNonSync(0, fortDifficulties.Length)], RaidBossMaps.GetMapForUser(raid, helper.Id).MaxHp / ATTACKS_TO_WIN + RandomUtils.RangeNonSync(0, 20));
    }
}
