using Velmora.RaidBossEvent;

namespace Tovari.Server;

/// <summary>Battles for the forts of a map, and the rewards for a defeated map.</summary>
public sealed partial class RaidBossMaps
{
    private const int HUNDRED_PERCENT = 100;

    /// <summary>Factor for the planner's points for a defeated map, in percent. It is 100 for other members.</summary>
    private const int PLANNER_SCORE_PERCENT = 120;

    /// <summary>Throws if the map is defeated, its time is over, or the user can't pay. His first battle on each map is free.</summary>
    public void CheckCanStartBattle(Account account, long mapId)
    {
        var map = GetMapForUser(Find(mapId), account.Id);
        if (!map.CanJoin())
            throw new VokCommonException("作戦が終了しています。");
        if (!map.FirstTimeAttack && !GetPlayer(account.Id).HasEnoughPlayCost())
            throw new VokCommonException("挑戦権が不足しています", true);
    }

    /// <summary>Returns the earlier result if this battle has been counted already; otherwise null. Throws for an invalid report.</summary>
    public RaidBossBattleResult? FindResult(Account account, ReportCampaignResultCommand.IArguments report)
    {
        var raid = Find(report.EventMapId);
        if (!raid.Members.TryGetValue(account.Id, out var member))
            throw new VokServiceException("The user hasn't joined this raid");
        if (GetMapForUser(raid, account.Id).StageTypeIdDictionary!.GetValueOrDefault(report.StageDifficulty) != report.StageNum)
            throw new VokServiceException($"On this map, stage {report.StageNum} isn't the fort for the difficulty {report.StageDifficulty}");
        return member.LastResult is { } result && member.LastBattle == report.BattleStartTime ? SerializeUtils.GetObject<RaidBossBattleResult>(result) : null;
    }

    /// <summary>If the battle ended in time, subtracts its points from the map's hit points and adds them to the player's score.</summary>
    /// <param name="battle">The result of the server's own simulation.</param>
    public RaidBossBattleResult CountBattle(Account account, ReportCampaignResultCommand.IArguments report, BattleResult battle)
    {
        var raid = Find(report.EventMapId);
        var (map, member, record) = (GetMapForUser(raid, account.Id), raid.Members[account.Id], GetPlayer(account.Id));
        // A battle that ended in time counts even if its report arrives late.
        var end = TimeService.ConvertServerDateToUtc(report.BattleStartTime).AddSeconds((double)battle.BattleEndTime / Scheduler.FIXED_FPS);
        var result = new RaidBossBattleResult { FirstTime = map.FirstTimeAttack, PrevHp = map.Hp, Hp = map.Hp, TimeOver = end >= map.EndDate };
        if (!result.TimeOver)
        {
            if (!map.FirstTimeAttack && record.HasEnoughPlayCost())
                record.PayPlayStageCost();
            var fort = Master<RaidBossEventStageType>.Get(report.StageNum);
            var points = fort.BonusSettings.CalculateRaidSingleStageEventPoint(
                account.Player, fort.GradeInfo.GetGradeBonus(battle.TotalDamageScore), battle, map.FirstTimeAttack, fort.FirstClearBonus, result);
            AddPoints(account, record, points, result);
            for (var i = 0; i < battle.TeamCardTypeIds.Length; i++)
                member.Cards[battle.TeamCardTypeIds[i]] = battle.TeamCardLimitBreakCounts[i];
            AddDamage(raid, account, report.StageDifficulty, (int)points, battle);
            (result.Score, result.Hp) = ((int)points, GetMapForUser(raid, account.Id).Hp);
        }
        (member.LastBattle, member.LastResult) = (report.BattleStartTime, SerializeUtils.GetByteArray(result));
        SavePlayer(record);
        return result;
    }

    /// <param name="battle">Null for a simulated player, for whom no real battle takes place.</param>
    public void AddDamage(RaidedMap raid, Account account, Difficulty fort, int points, BattleResult? battle = null)
    {
        var member = raid.Members[account.Id];
        (member.HasAttacked, member.LastFort) = (true, fort);
        member.Points += points;
        raid.Damage += points;
        raid.Battles.Insert(0, new()
        {
            EventId = Event.Id,
            MapId = raid.Id,
            UserId = account.Id,
            UserName = account.Player.Name,
            LeaderCardTypeId = account.Player.LeaderCard?.Type.Id ?? 0,
            EventPoint = points,
            Stars = (byte)(battle?.CurrentStars ?? 2),
            BreakPercent = battle?.CurrentValue ?? 70,
            BattleTime = (battle?.BattleEndTime ?? 90 * Scheduler.FIXED_FPS) / Scheduler.FIXED_FPS,
            CreateDate = TimeService.UtcNow,
            Difficulty = fort,
            StageTypeId = GetMapForUser(raid, account.Id).StageTypeIdDictionary![fort],
        });
        Save();
        NotifyUsers(raid, changedHistory: true);
    }

    /// <summary>Gives a member his rewards for a defeated map, once. If he planned the map, this also adjusts his level in the event.</summary>
    public SucceededRaidBossEventMapCommand.Result ClaimSpoils(Account account, long mapId)
    {
        var raid = Find(mapId);
        var (map, member) = (GetMapForUser(raid, account.Id), raid.Members.GetValueOrDefault(account.Id));
        if (FindRefusalReason(map, member, raid.OwnerId == account.Id) is { } reason)
            return new() { Reason = reason };
        var (type, record) = (map.MapType!, GetPlayer(account.Id));
        var result = new RaidBossMapResult
        {
            BaseScore = type.BasePoint.GetValue(map.Level),
            DamageBonus = HUNDRED_PERCENT + (int)(member!.Points * HUNDRED_PERCENT / Math.Max(1, map.MaxHp)),
            CreateBonus = raid.OwnerId == account.Id ? PLANNER_SCORE_PERCENT : 0,
            DropItems = [.. type.DropItems.Where(static drop => RandomUtils.RangeNonSync(0, HUNDRED_PERCENT) < drop.Ratio)
                .Select(static drop => RaidBossEventUtils.RandomElementAt(drop.RandomItemSet)!.Clone(true))],
        };
        var fort = Master<RaidBossEventStageType>.Get(map.Stage1TypeId);
        long points = fort.BonusSettings.CalculateRaidCampaignEventPoint(account.Player, result.BaseScore, member.Cards, result);
        // Both bonuses are in percent. CreateBonus is 0 for members who didn't plan the map.
        result.TotalScore = (int)(points * result.DamageBonus / HUNDRED_PERCENT * Math.Max(HUNDRED_PERCENT, result.CreateBonus) / HUNDRED_PERCENT);
        AddPoints(account, record, result.TotalScore, result);
        SavePlayer(record);
        foreach (var spoils in result.DropItems)
            new Letters(server).GiveOrSend(account, spoils, ResourceChangeReason.RAIDBOSS_EVENT_DROP, "作戦の戦利品");
        server.Accounts.Save(account);
        member.HasSpoils = true;
        if (raid.OwnerId == account.Id)
            Close(raid, map, success: true);
        Save();
        return new() { RaidBossBattleResult = result };
    }

    public RaidBossEventBattleRanking GetMapRanking(long mapId)
    {
        var rows = Find(mapId).Members.Where(static member => member.Value.HasAttacked).OrderByDescending(static member => member.Value.Points)
            .Select((member, i) => CreateRow(i + 1, member.Key, member.Value.Points));
        return new([.. rows]);
    }

    /// <summary>Adds the points, and sends a letter with each prize that they unlock.</summary>
    private void AddPoints(Account account, RaidBossEventPlayer record, long points, IRaidBossResult result)
    {
        record.AddPoints(points, result);
        foreach (var (reached, prizes) in result.PrizesKeys!.Zip(result.PrizesValues!))
        {
            foreach (var prize in prizes)
                new Letters(server).Send(account, Event.Title, $"累計{reached:#,##0}pt達成の報酬です。", prize.Clone(true));
        }
    }

    /// <summary>Returns why the user can't receive the rewards for the map; null if he can.</summary>
    private static SucceededRaidBossEventMapCommand.Reason? FindRefusalReason(RaidBossEventMap map, RaidBossMember? member, bool isPlanner)
    {
        if (map.IsAlive())
            return map.IsEnd() ? SucceededRaidBossEventMapCommand.Reason.ALREADY_FAILED : SucceededRaidBossEventMapCommand.Reason.STILL_ALIVE;
        if (map.GetEventOverStatus())
            return SucceededRaidBossEventMapCommand.Reason.ALREADY_OVER;
        // The planner gets his rewards even without an attack, because he can't plan another map until he has them.
        if (member == null || !member.HasAttacked && !isPlanner)
            return SucceededRaidBossEventMapCommand.Reason.HAVE_NOT_ATTACKED;
        return member.HasSpoils ? SucceededRaidBossEventMapCommand.Reason.ALREADY_SUCCEEDED : null;
    }
}
