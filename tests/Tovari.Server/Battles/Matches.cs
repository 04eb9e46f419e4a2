using Velmora;

namespace Tovari.Server;

/// <summary>Starts battles between users, checks their reported results and settles them.</summary>
internal sealed class Matches(GameServer server)
{
    private static readonly TimeSpan ShieldTimePerStar = TimeSpan.FromHours(4);

    private List<Match> Running => server.GetState<MatchList>().Running;

    private BattleBook Book => server.GetState<BattleBook>();

    public Match? FindAttackBy(long userId) => Running.Find(match => match.Attacker.Id == userId);

    /// <summary>
    /// Returns the free battle in which the user's town is under attack. Ignores the tournament and the league, where defenders lose nothing.
    /// </summary>
    public Match? FindAttackOn(long userId) => Running.Find(match => match.Mode == BattleMode.Multi && match.Defender.Id == userId);

    /// <summary>
    /// Returns whether a battle that began before the end of a round or group is still running, so that its result must be awaited.
    /// </summary>
    public bool HasUnfinishedBattle(BattleMode mode, DateTime end) => Running.Exists(match => match.Mode == mode && match.Start < end);

    /// <summary>Returns why the user can't be attacked in a free battle now, or <see cref="SelectBattleTargetErrorType.NONE"/>.</summary>
    public SelectBattleTargetErrorType GetAttackError(Account target)
    {
        if (target.Session != null)
            return SelectBattleTargetErrorType.ACTIVE;
        if (FindAttackOn(target.Id) != null)
            return SelectBattleTargetErrorType.ALREADY_SELECTED;
        return Book.GetShieldEnd(target.Id) > TimeService.UtcNow ? SelectBattleTargetErrorType.SHIELDED : SelectBattleTargetErrorType.NONE;
    }

    /// <returns>The data that the attacker's client needs for the battle.</returns>
    public BattleTargetDetails Begin(Match match)
    {
        if (FindAttackBy(match.Attacker.Id) is { } previous)
            EndWithoutReport(previous);
        Running.Add(match);
        return new(SerializeUtils.GetObject<Player>(match.Town)!, match.Seed, match.Start, match.SearchTime, Reinforcements.GetUnits(match.Attacker.Player),
            match.Medals, match.FixedLoot);
    }

    public void Remove(Match match)
    {
        Running.Remove(match);
        match.Defender.WaitingSession?.Notify(new EndLoginWaitNotify());
        // Sends all units in the attacker's reinforcement castle, because his client has ignored those that arrived during the battle.
        Reinforcements.NotifyUnitsChanged(match.Attacker);
    }

    /// <summary>Simulates a reported battle again and settles it. Throws if the result differs from the report.</summary>
    public BattleReward CheckAndSettle(Match match, BattleResultData report, int finalTime)
    {
        var battle = RepeatBattle(match, report.SelectedTeam, finalTime);
        var simulatedResult = new BattleResultData(battle, battle.AttackerPlayer);
        var isCorrect = false;
        try
        {
            // IsDifferent can only compare results that contain the loot of each producer.
            simulatedResult.GetStolenProducerDict(battle.Field);
            // Destroyed producers can no longer be found by position on the battle's field, so use a new copy of the town.
            var town = SerializeUtils.GetObject<Player>(match.Town)!;
            town.Field.InitializeCommonContext(town, true, town.MapElementMasterType);
            report.GetStolenProducerDict(town.Field);
            isCorrect = !simulatedResult.IsDifferent(report);
        }
        finally
        {
            if (!isCorrect)
                Remove(match);
        }
        return isCorrect ? Settle(match, battle) : throw new VokServiceException("The simulated result differs from the report");
    }

    /// <summary>
    /// Ends a battle without a report from the attacker. If the assault has begun, simulates the battle with his inputs so far and settles it.
    /// </summary>
    public void EndWithoutReport(Match match)
    {
        if (!match.HasAssaultBegun)
        {
            Remove(match);
            return;
        }
        match.AttackerRecord = SavedRecord.Write(match.Attacker.Player);
        try
        {
            Settle(match, BattleSimulator.Fight(match, match.Attacker.Player.SelectedTeamIndex, BattleStatus.MATCH_DURATION));
        }
        catch (Exception error)
        {
            // The battle must end even if its inputs are invalid, because the defender of a free battle can't log in until then.
            server.LogError(error);
            Remove(match);
        }
    }

    /// <summary>Ends battles that have taken too long or whose attacker has disconnected.</summary>
    public void EndOverdueMatches()
    {
        foreach (var match in Running.Where(static match => match.End < TimeService.UtcNow || match.Attacker.Session == null).ToList())
            EndWithoutReport(match);
    }

    /// <summary>Ends all battles when the server shuts down.</summary>
    public void EndAllMatches() => Running.ToList().ForEach(EndWithoutReport);

    private BattlePlayer RepeatBattle(Match match, int teamIndex, int finalTime)
    {
        var record = SavedRecord.Write(match.Attacker.Player);
        // This method is called again after the simulation. Meanwhile, the attacker's record may have changed, for example by units from a friend.
        if (match.ServerSimulation == null || !match.AttackerRecord.AsSpan().SequenceEqual(record))
        {
            match.AttackerRecord = record;
            match.ServerSimulation = Task.Run(() => BattleSimulator.Fight(match, teamIndex, finalTime));
        }
        if (!match.ServerSimulation.IsCompleted)
            throw new AnswerLaterException(match.ServerSimulation);
        if (match.ServerSimulation.IsFaulted)
            Remove(match);
        return match.ServerSimulation.GetAwaiter().GetResult();
    }

    /// <summary>Adds a finished battle to the histories of both users.</summary>
    public PastBattle AddToHistory(Match match, BattlePlayer battle)
    {
        var past = Book.Add(match, battle);
        server.Save<BattleBook>();
        NotifyUser(match.Attacker, BattleHistoryType.ATTACK);
        NotifyUser(match.Defender, BattleHistoryType.DEFENCE);
        return past;

        void NotifyUser(Account account, BattleHistoryType type)
            => account.Session?.Notify(new AddBattleHistoryNotify { Type = type, Summary = past.Describe(server.Accounts, type) });
    }

    private BattleReward Settle(Match match, BattlePlayer battle)
    {
        var (attacker, stars) = (battle.AttackerPlayer, battle.BattleResult.CurrentStars);
        var past = AddToHistory(match, battle);
        var reward = new BattleReward { DiffPoint = past.AttackPoint };
        if (match.Mode == BattleMode.Multi)
        {
            var isBoosted = attacker.IsBoostBattleEvolutionMaterial(match.SearchTime);
            reward.RewardItems.AddRange(match.Medals.Where((_, i) => stars >= FreeBattleRewards.GetNeededStars(i, isBoosted))
                .SelectMany(static medal => medal.Rewards).Select(static material => new EvolutionMaterial(material.TypeId, material.Value)));
            if (stars > 0)
                reward.RewardResources.Add(new(ResourceType.GeneralResource, (battle.Field.GetCastleLevel() + 1) * 10 * stars / BattleResult.MAX_STARS));
        }
        if (match.Mode == BattleMode.League)
            LeagueRules.GetAttackPrize(ClassLadder<LeagueClass>.GetClass(new Leagues(server).GetRate(match.Attacker.Id))).PushToBattleReward(reward, attacker);
        server.ChangePlayer(match.Attacker, _ =>
        {
            BattleResult.SubtractBattleCost(attacker, battle.Team.TotalCost(attacker), ResourceChangeReason.UNKNOWN);
            StageSettlement.AddLoot(attacker, battle);
            if (match.Mode == BattleMode.Multi)
                attacker.Resources.Trophy.UpdateAmount(Math.Max(0, attacker.Trophy + past.AttackPoint), ResourceChangeReason.UNKNOWN);
            new Letters(server).GiveOrSend(match.Attacker, attacker, reward.BattleRewards());
            attacker.ProcessBattleResult(
                new BattleResultData(battle, attacker), battle.Field.GetCastleLevel(), match.Mode != BattleMode.Multi, match.Mode == BattleMode.Tournament);
            match.Attacker.Player = attacker;
        });
        // A free battle ends the attacker's own shield.
        if (match.Mode == BattleMode.Multi)
            Book.Shields.Remove(match.Attacker.Id);
        // Simulated players lose nothing and get no shield, so that they can be attacked again.
        if (match is { Mode: BattleMode.Multi, Defender.IsSimulated: false })
        {
            server.ChangePlayer(match.Defender, player => ApplyLosses(player, battle, past));
            if (stars > 0)
                Book.Shields[match.Defender.Id] = TimeService.UtcNow + ShieldTimePerStar * stars;
        }
        server.Save<BattleBook>();
        if (match.Mode == BattleMode.Tournament)
            new Tournaments(server).AddAttack(past);
        if (match.Mode == BattleMode.League)
            new Leagues(server).AddBattle(past);
        Remove(match);
        return reward;
    }

    private static void ApplyLosses(Player player, BattlePlayer battle, PastBattle past)
    {
        foreach (var (type, amount) in battle.BattleStatus.StolenStorageResources)
            Subtract(player.Resources.GetResourceByType(type)!, amount);
        foreach (var (producer, stolen) in battle.BattleStatus.StolenProducerResources)
            Subtract(CommandUtils.GetMapElement<ResourceProduceBuilding>(player.Field, CommandUtils.PackMapElement(producer)).StoredResource, stolen.Values.Sum());
        player.Resources.Trophy.UpdateAmount(player.Trophy + past.DefendPoint, ResourceChangeReason.UNKNOWN);
    }

    private static void Subtract(BaseResource from, int amount) => from.Subtract(Math.Min(from.Amount, amount), ResourceChangeReason.UNKNOWN);
}
