using Tovari.Battles;
using Velmora;

namespace Tovari.Month;

/// <summary>
/// The battles. Stages are attacked according to their plan files, if they have any. In free battles, the player attacks a town from the same side
/// until an attack earns fewer than two stars.
/// </summary>
public partial class SimulatedMonth
{
    /// <summary>Time for preparing a battle and for looking at its result, in seconds.</summary>
    private const int SECONDS_AROUND_BATTLE = 45;

    /// <summary>
    /// Size of the steps to which a team's strength is rounded, in percent. Teams that have the same cards and the same rounded strength share the
    /// results of simulated battles.
    /// </summary>
    private const int STRENGTH_STEP = 25;

    /// <summary>Maximum number of battles that are simulated for equivalent attacks. Further attacks reuse their results.</summary>
    private const int RESULTS_PER_ATTACK = 4;

    private const int MAX_CONSECUTIVE_DEFEATS = 3;

    /// <summary>
    /// How far to advance in <see cref="attackPositions"/> after an attack with fewer than two stars, so that the next one starts from another edge.
    /// </summary>
    private const int POSITION_STEP = 5;

    private static readonly List<AttackPosition> attackPositions = [.. AttackPosition.All];

    private readonly Dictionary<string, BattlePlayer> simulatedBattles = [];
    private readonly Dictionary<string, Player> towns = [];

    /// <summary>By stage id: the number of attempts, and the team's strength in the last one.</summary>
    private readonly Dictionary<int, (int Count, int Strength)> attempts = [];

    private readonly Dictionary<string, TownHistory> townHistories = [];
    private int attackCount;

    private int TeamStrength => player.SelectedTeam.CardList.Sum(static card => card.Strength * card.Type.UnitTotalCount);

    /// <summary>Whether free battles, which yield materials, are unlocked and a card has the level but not the materials to evolve.</summary>
    private bool NeedsMaterial => Field.Castle!.IsReleasedFreeBattle && Fighters.Any(card => card.CheckSelectEvolution(player) == CanEvolveType.MaterialsMissing);

    private bool Fight()
    {
        var stage = GetNewStages().Concat(NeedsMaterial ? [] : GetStagesWithMissingStars()).FirstOrDefault(IsWorthTrying);
        SelectTeam(stage > 0 ? Plan.ReadForStage(stage) : null);
        if (!player.CanAffordBattle())
        {
            idleReason += ", too little wheat for a battle";
            return false;
        }
        if (stage > 0)
        {
            FightStage(stage);
            return true;
        }
        if (Field.Castle!.IsReleasedFreeBattle)
            return FightFreeBattle();
        var won = SinglePlayerData.Instance.CachedStages.Keys.Where(player.StageResults.IsStageCleared).ToList();
        if (won.Count == 0 || !HasRoomForLoot(GetGoldOfRichestStage()))
        {
            idleReason += ", no stage whose loot fits into the storages";
            return false;
        }
        FightStage(won.MaxBy(id => GetTown(id.ToString()).Resources.Gold.Amount));
        return true;
    }

    /// <summary>Returns whether the storages have room for this amount of gold, or for the same amount of wheat.</summary>
    private bool HasRoomForLoot(int gold) => Wallet.Gold.MaxAmount - Wallet.Gold.Amount >= gold || Wallet.Wheat.MaxAmount - Wallet.Wheat.Amount >= gold;

    /// <summary>Returns the unlocked stages of the main, side and limited stories that the player hasn't won yet.</summary>
    private IEnumerable<int> GetNewStages()
    {
        var results = player.StageResults;
        var main = results.GetShowAreaList(SinglePlayerData.Instance, true).SelectMany(area => results.GetUnlockedStageListForSingleStage(player, area));
        var side = results.GetUnlockAreaListForSideStoryStage(SideStoryData.Instance, player.GotCardTypeIdList)
            .SelectMany(area => results.GetUnlockStageListForSideStoryStage(area, player.GotCardTypeIdList));
        var limited = LimitedStoryData.GetEnableChapteres(player)
            .SelectMany(chapter => results.GetShowStageListForSingleStage(LimitedStoryData.Instance.GetAreaById(chapter.Id)));
        return main.Concat(side).Concat(limited).Select(static stage => stage.id).Where(id => !results.IsStageCleared(id));
    }

    /// <summary>Returns the stages with one or two stars whose resources all fit into the storages.</summary>
    private IEnumerable<int> GetStagesWithMissingStars() => new MainStoryData[] { SinglePlayerData.Instance, SideStoryData.Instance, LimitedStoryData.Instance }
        .SelectMany(static story => story.CachedStages.Keys).Where(id => player.StageResults.GetResult(id).stars is 1 or 2 && HasRoomForResourcesOf(GetTown(id.ToString())));

    /// <summary>
    /// Returns whether the storages have room for all resources of the town. Otherwise the player doesn't try to win its missing stars yet.
    /// </summary>
    private bool HasRoomForResourcesOf(Player town) => UserResources.STORAGE_RESOURCE_TYPES.All(
        type => Wallet.GetResourceByType(type)! is var store && store.MaxAmount - store.Amount >= town.Resources.GetResourceByType(type)!.Amount);

    /// <summary>Returns false after every third attempt until the team has become more than 15 % stronger.</summary>
    private bool IsWorthTrying(int stage) => !attempts.TryGetValue(stage, out var tried) || tried.Count % 3 != 0 || TeamStrength * 100 > tried.Strength * 115;

    /// <summary>Returns the gold in the richest stage of the main story that the player has won; 500 if he hasn't won any.</summary>
    private int GetGoldOfRichestStage() => SinglePlayerData.Instance.CachedStages.Keys.Where(player.StageResults.IsStageCleared)
        .Select(id => GetTown(id.ToString()).Resources.Gold.Amount).DefaultIfEmpty(500).Max();

    /// <summary>Returns a town from the cache. Battles change their town, so they need a separate copy from <see cref="ReadTown"/>.</summary>
    private Player GetTown(string name) => towns.TryGetValue(name, out var town) ? town : towns[name] = ReadTown(name);

    private static string GetName(FreeBattleTown town) => town.Filename["Masters/".Length..^".bytes".Length];

    private static Player ReadTown(string name) => SerializeUtils.GetObject<Player>(
        GameContent.GetBytes(int.TryParse(name, out var stage) ? AllStoryData.StageIdToFilename(stage) : "Masters/" + name))!;

    /// <summary>Selects the cards for a battle. Prefers those that the plan names, then the strongest ones.</summary>
    private void SelectTeam(Plan? plan)
    {
        var (cards, mana) = (new List<Card>(), player.GetMaxMana());
        var wanted = plan?.Platoons.Select(static step => step.Card).ToHashSet() ?? [];
        foreach (var card in Fighters.OrderBy(card => !wanted.Contains(card.Type.NameShort!)).ThenByDescending(static card => card.Strength * card.Type.UnitTotalCount))
        {
            if (cards.Count >= player.GetMaxCardNumberOfTeam() || card.Type.InitialMana > mana || cards.Exists(other => other.Type.NameShort == card.Type.NameShort))
                continue;
            cards.Add(card);
            mana -= card.Type.InitialMana;
        }
        if (!cards.Exists(static card => card.Type.CanDealDamage()))
            cards = [player.Cards.First(static card => card.Type.CanDealDamage())];
        // In a variable, because the property SelectedTeam would add a card to the empty team.
        var team = player.SelectedTeam.CardList;
        team.Clear();
        team.AddRange(cards);
    }

    /// <summary>Returns the average result of several battles against a stage, without costs and rewards.</summary>
    private AttackResult MeasureAttack(int stage, Plan savedPlan)
    {
        SelectTeam(savedPlan);
        var plan = ReplaceMissingCards(savedPlan);
        var results = Enumerable.Range(1, StageBalanceCheck.BATTLES_PER_PLAN)
            .Select(seed => PlannedBattle.FightForLoot(stage.ToString(), ReadTown(stage.ToString()), player.SelectedTeam.CardList, plan, seed).BattleResult).ToList();
        return new(results.Average(static result => result.CurrentValue), results.Average(static result => result.CurrentStars));
    }

    private void FightStage(int stage)
    {
        var tried = attempts.GetValueOrDefault(stage).Count;
        attempts[stage] = (tried + 1, TeamStrength);
        var plan = Plan.ReadForStage(stage) is { } savedPlan ? ReplaceMissingCards(savedPlan) : CreatePlan(attackPositions[(randomSeed + tried) % attackPositions.Count]);
        // Like a beginner, the simulated player uses no skills in his first attempt at a stage.
        var battle = SimulateBattle(stage.ToString(), tried == 0 ? plan.WithoutSkills() : plan, $"{stage} {Math.Min(tried, 3)}", tried + 1);
        var (result, before) = (battle.BattleResult, player.StageResults.GetResult(stage));
        PayForBattleAndAddExp(battle);
        TakeLoot(battle, () =>
        {
            foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
                Wallet.GetResourceByType(type)!.Add(battle.BattleStatus.GetStolenResourceByType(type).Amount, ResourceChangeReason.UNKNOWN);
        });

        player.StageResults.UpdateResult(stage, new(result.CurrentStars, result.BattleEndTime), clock.UtcNow);
        var after = player.StageResults.GetResult(stage);
        var medals = StoryMedalReward.GetList(stage).Where((_, i) => i >= before.stars && i < result.CurrentStars);
        var times = ClearTimeReward.GetList(stage)
            .Where(time => after.clearTime is { } now && time.IsEarned(now) && !(before.clearTime is { } then && time.IsEarned(then)));
        TrackResources("stage", () =>
        {
            foreach (var reward in medals.Concat(times.Select(static time => time.Reward)))
                reward.GenerateRewardElement(player).TryAddToPlayer(player, ResourceChangeReason.UNKNOWN);
        });
        var story = AllStoryData.GetStoryData(stage);
        var area = story.GetAreaByStageId(stage).AreaId;
        if (player.StageResults.IsAreaCleared(story, area))
            player.QuestData.Update(QuestConditionType.ClearSingleArea, QuestConditionUtils.GetClearSingleArea(area));
        new UpdateSingleBattleResultCommand().Execute(player);
        EndBattle(battle, before.IsCleard ? "replays" : "stages");
    }

    /// <summary>Returns a copy of the plan in which other cards of the team replace those that the team lacks.</summary>
    private Plan ReplaceMissingCards(Plan plan)
    {
        var cards = player.SelectedTeam.CardList.ConvertAll(static card => card.Type.NameShort!);
        var names = plan.Platoons.Select(static step => step.Card).Distinct().ToList();
        var others = new Queue<string>(cards.Except(names));
        var substitutes = names.ToDictionary(static name => name, name => cards.Contains(name) ? name : others.TryDequeue(out var other) ? other : null);
        return new(plan.Camp, plan.Platoons.Concat(plan.Skills).Where(step => substitutes.GetValueOrDefault(step.Card) != null)
            .Select(step => step with { Card = substitutes[step.Card]! }));
    }

    /// <summary>Returns a plan in which all cards attack from one side, with their skills and the general's ability.</summary>
    private Plan CreatePlan(AttackPosition attackPosition)
    {
        var cards = player.SelectedTeam.CardList.ConvertAll(static card => card.Type.NameShort!);
        return Plan.CreateStormAttack(cards, attackPosition);
    }

    /// <summary>Simulates a battle, or returns the stored result of an equivalent one.</summary>
    /// <param name="attackKey">Identifies the town and the kind of attack. Equivalent teams share results if their keys are equal.</param>
    private BattlePlayer SimulateBattle(string town, Plan plan, string attackKey, int seed)
    {
        var team = player.SelectedTeam.CardList;
        var strength = (int)(Math.Log(Math.Max(1, TeamStrength)) / Math.Log(1 + STRENGTH_STEP / 100.0));
        // Repeated attacks can have different results. Only a few of them are simulated, to save computing time.
        var resultIndex = attackCount++ % RESULTS_PER_ATTACK;
        var key = $"{attackKey} {strength} {resultIndex} {string.Join(' ', team.Select(static card => card.Type.Id))}";
        if (simulatedBattles.TryGetValue(key, out var known))
            return known;
        var time = TimeService.CommandTime;
        var battle = PlannedBattle.FightForLoot(town, ReadTown(town), [.. team], plan.WithGeneral(player.GetUnlockedGenerals().Max(static general => general.Level)), seed + randomSeed + resultIndex * attackPositions.Count);
        TimeService.CommandTime = time;
        return simulatedBattles[key] = battle;
    }

    private bool FightFreeBattle()
    {
        var kind = ChooseMaterialKind();
        var targets = FreeBattleRewards.FindOpponents(player, kind, town => GetTown(GetName(town)));
        if (targets.Error != BattleTargetsError.NONE)
        {
            idleReason += ", no free battle: " + targets.Error;
            return false;
        }
        // Prefers the richest town where the last attack earned at least two stars. Towns that have defeated the player three times in a row come
        // last, until his team has become more than 15 % stronger.
        var offers = targets.BattleTargetInfos!;
        var target = offers.Where(info => GetHistory(info).Stars >= 2).MaxBy(static info => info.Gold)
            ?? offers.Find(info => GetHistory(info).Defeats < MAX_CONSECUTIVE_DEFEATS || TeamStrength * 100 > GetHistory(info).Strength * 115) ?? offers[0];
        if (!HasRoomForLoot(target.Gold))
        {
            idleReason += ", full storages";
            return false;
        }
        TrackResources("search", () => Wallet.GetResourceByType(player.CalculateSearchBattleTargetsResource().Type)!.Subtract(targets.Price, ResourceChangeReason.UNKNOWN));
        var name = GetName(FreeBattleTown.FromId(target.UserId));
        var history = GetHistory(target);
        var side = (history.Position + randomSeed) % attackPositions.Count;
        var battle = SimulateBattle(name, CreatePlan(attackPositions[side]), $"{name} {side}", side);
        var stars = battle.BattleResult.CurrentStars;
        townHistories[name] = new(stars < 2 ? history.Position + POSITION_STEP : history.Position, stars, TeamStrength, stars > 0 ? 0 : history.Defeats + 1);
        PayForBattleAndAddExp(battle);
        var medals = target.MedalRewards!.Select(static medal => medal.GetBattleMedalRewardSets()).ToArray();
        List<BattleRewardSet> rewards = [];
        TakeLoot(battle, () => rewards = FreeBattleSettlement.Settle(player, battle, medals, clock.UtcNow));
        TrackResources("battle", () => rewards.ForEach(reward => reward.Reward.TryAddToPlayer(player, ResourceChangeReason.UNKNOWN)));
        Report.AddCount(MonthReport.FREE_BATTLE);
        EndBattle(battle, "free battles");
        return true;

        TownHistory GetHistory(BattleTargetInfo info) => townHistories.GetValueOrDefault(GetName(FreeBattleTown.FromId(info.UserId)));
    }

    /// <summary>
    /// Returns the kind of material for which to fight: the first one that a card lacks and that can be won at the castle's level; Chalice if there
    /// is none. The cards with the most experience come first.
    /// </summary>
    private EvolutionMaterialKind ChooseMaterialKind() => Fighters.Where(static card => !card.IsFinalEvolution).OrderByDescending(static card => card.Exp)
        .SelectMany(static card => card.GetEvolutionMaterialTypes())
        .Where(need => player.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, need.Key.Id) < need.Value)
        .Select(static need => need.Key.MaterialKind).FirstOrDefault(kind => FreeBattleRewards.IsReleased(kind, Field.GetCastleLevel()));

    private void PayForBattleAndAddExp(BattlePlayer battle)
    {
        var result = battle.BattleResult;
        TrackResources("army", () => BattleResult.SubtractBattleCost(player, player.SelectedTeam.TotalCost(player), ResourceChangeReason.UNKNOWN));
        var exp = BattleResult.CalculateBattleBonus(battle.Field.GetCastleLevel(), result.CurrentStars, result.CurrentValue, null);
        player.SelectedTeam.CardList.ForEach(card => card.AddExp(exp, ResourceChangeReason.UNKNOWN));
        Report.AddCount("battle exp", exp);
    }

    /// <summary>Adds the loot. Records the gained amounts, and those that are lost because the storages are full.</summary>
    private void TakeLoot(BattlePlayer battle, Action addLoot)
    {
        var before = Wallet.GetSimpleDictionary();
        addLoot();
        var now = Wallet.GetSimpleDictionary();
        foreach (var type in UserResources.STORAGE_RESOURCE_TYPES)
        {
            Report.AddGain(type, now[type] - before[type], "battle");
            Report.AddLoss(type, battle.BattleStatus.GetStolenResourceByType(type).Amount - (now[type] - before[type]), "battle");
        }
    }

    private void EndBattle(BattlePlayer battle, string activity)
    {
        var result = battle.BattleResult;
        Report.AddCount("battle");
        Report.AddCount(result.CurrentStars > 0 ? "won" : "lost");
        Report.AddCount($"{activity}: {result.CurrentStars} stars");
        SpendTime(SECONDS_AROUND_BATTLE + result.BattleEndTime / Scheduler.FIXED_FPS, activity);
    }

    /// <summary>The player's last attack on a town in free battles.</summary>
    /// <param name="Position">Selects, together with the random seed, the next attack's position in <see cref="attackPositions"/>.</param>
    /// <param name="Strength">Strength of the team in that attack.</param>
    /// <param name="Defeats">Number of consecutive defeats.</param>
    private readonly record struct TownHistory(int Position, int Stars, int Strength, int Defeats);
}

/// <summary>The average result of several attacks.</summary>
/// <param name="Destroyed">In percent.</param>
public readonly record struct AttackResult(double Destroyed, double Stars);
