namespace Tovari;

/// <summary>
/// The score of a battle: the destroyed buildings, the cards that destroyed them, and the attacker's rewards. Copies and deserialized results only
/// contain data: they have no field and no attacker.
/// </summary>
public partial class BattleResult
{
    public const int MAX_STARS = 3;

    private const int FULL_PERCENTAGE = 100;

    /// <summary>Factors for the experience, by stars won.</summary>
    private static readonly FixedPoint[] STAR_COEFF = [FixedPoint.Create(1), FixedPoint.Create(2), FixedPoint.Create(3), FixedPoint.Create(5)];

    private readonly Player? attackerPlayer;
    private readonly HashSet<MapElement> destroyedElements = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Card, int> beforeExp = [];
    private readonly Dictionary<Card, int> gotExp = [];
    private int buildingNum;
    private int destroyedNum;
    private int trophyResult;

    /// <summary>Creates an empty result for deserialization or a copy.</summary>
    public BattleResult()
    {
    }

    /// <param name="bonusCampaignInfo">Campaign that multiplies the experience; null for none.</param>
    public BattleResult(Field field, Player attackerPlayer, BonusCampaignInfo? bonusCampaignInfo)
    {
        (Field, this.attackerPlayer, BonusCampaignInfo) = (field, attackerPlayer, bonusCampaignInfo);
        buildingNum = field.GetBreakableBuildingNumber();
        var team = attackerPlayer.SelectedTeam.CardList;
        TeamCardTypeIds = [.. team.Select(static card => card.Type.Id)];
        TeamScores = new long[team.Count];
        TeamCardLimitBreakCounts = [.. team.Select(static card => card.LimitBreakCount)];
    }

    public event Action? ProgressChangeObservers;

    public enum BattleEndCauseType : byte
    {
        NOT_OVER,
        TIME_UP,
        FULL_BROKEN,
        STOP_BUTTON,
        ATTACKER_BASE_BROKEN,
        CAN_NOT_CONTINUE_BATTLE,
    }

    /// <summary>Null in copies and deserialized results.</summary>
    public Field? Field { get; }

    public BonusCampaignInfo? BonusCampaignInfo { get; private set; }

    public BattleEndCauseType EndCause { get; private set; }

    /// <summary>The frame at which the battle ended or, in a report during the battle, the current frame.</summary>
    public int BattleEndTime { get; set; }

    public bool DestroyedCastle { get; private set; }

    public int DeadBarrackUnits { get; set; }

    public int DeadAmbushUnits { get; set; }

    /// <summary>Number of reinforcement units that were available when the attacker called for them.</summary>
    public int RemainingReinforcementUnitCount { get; set; }

    public bool UsedReinforcements { get; set; }

    public int TotalDamageScore { get; set; }

    /// <summary>Number of buildings that each card destroyed, by card type id.</summary>
    public Dictionary<int, int> DeadBuildingsByCardId { get; private set; } = [];

    /// <summary>In the order of the team, like <see cref="TeamScores"/> and <see cref="TeamCardLimitBreakCounts"/>.</summary>
    public int[] TeamCardTypeIds { get; set; } = [];

    /// <summary>Damage dealt by each card. Other damage counts for the first card, so the sum is <see cref="TotalDamageScore"/>.</summary>
    public long[] TeamScores { get; set; } = [];

    public int[] TeamCardLimitBreakCounts { get; set; } = [];

    /// <summary>Type of each destroyed building that counts as a bonus in a score event, and the frame of its destruction.</summary>
    public List<Pair<VKBuildingType, int>> DestroyedTimes { get; private set; } = [];

    public List<BattleRewardSet>? RewardList { get; private set; }

    /// <summary>Change of the trophies or, in a league battle, of the league points, as reported by the server.</summary>
    public int DiffPoint { get; set; }

    public long? ScoreEventTotalScore { get; set; }

    /// <summary>Share of destroyed buildings, in percent.</summary>
    public int CurrentValue => buildingNum == 0 ? 0 : destroyedNum * FULL_PERCENTAGE / buildingNum;

    /// <summary>One star for the castle and one for each half of the buildings.</summary>
    public int CurrentStars => (DestroyedCastle ? 1 : 0) + CurrentValue / 50;

    public bool Won => CurrentStars > 0;

    public static int GetUsedBattleCost(Player player, int usedMana) => Math.Min(player.GetMaxMana(), usedMana);

    public static void SubtractBattleCost(Player player, int usedMana, ResourceChangeReason reason) =>
        player.GetBattleResource().Subtract(GetUsedBattleCost(player, usedMana), reason, "::召喚小麦消費");

    /// <summary>Returns the experience that each card of the team gets, before the attacker's own bonuses.</summary>
    /// <param name="targetLv">Level of the defender's castle, counted from 0.</param>
    /// <param name="breakPer">Share of destroyed buildings, in percent.</param>
    public static int CalculateBattleBonus(int targetLv, int star, int breakPer, BonusCampaignInfo? bonus)
    {
        var experience = breakPer * STAR_COEFF[star] * CastleMaster.GetExperienceCoefficients()[targetLv];
        return (experience * (bonus?.Rate ?? FixedPoint.ONE)).ToInt();
    }

    public void OnMapElementDestroy(MapElement element)
    {
        if (element.MapType == MapType.HQ)
            Field?.BattlePlayer?.BattleStatus.EndBattleLate(BattleEndCauseType.ATTACKER_BASE_BROKEN);
        if (!Field!.RelateBreakPercent(element, false) || !destroyedElements.Add(element))
            return;
        destroyedNum = destroyedElements.Count;
        DestroyedCastle |= element.MapType == MapType.Castle;
        if (CurrentValue == FULL_PERCENTAGE)
            Field?.BattlePlayer?.BattleStatus.EndBattleLate(BattleEndCauseType.FULL_BROKEN);
        ProgressChangeObservers?.Invoke();
    }

    /// <summary>Counts the destroyed elements of a field after its battle.</summary>
    public void CalculateFromFinalField()
    {
        foreach (var element in Field!.MapElements)
        {
            if (!element.IsAlive && element.MapType != MapType.HQ)
                OnMapElementDestroy(element);
        }
    }

    public void RecordMapElementDestoryTime(MapElement element) =>
        DestroyedTimes.Add(new(element.BuildingType, Field!.Scheduler!.GameTime));

    /// <summary>Subtracts a building from the total, because the attacker can't destroy it any more.</summary>
    public void DecrementBuildingCount()
    {
        if (buildingNum == 0)
            LogService.LogWarning("BattleResult::BuildingNum < 0?!");
        else
            buildingNum--;
    }

    public void RegisterKill(FieldElement deadElem, FieldElement? killerElem, ISkillLogicOwner? killerSkillOwner)
    {
        if (deadElem is not MapElement element || !Field!.RelateBreakPercent(element, false))
            return;
        var card = killerElem is Unit unit
            ? unit.Card
            : killerSkillOwner as Card ?? (killerSkillOwner as SkillType.CardAbiritySkillLogicOwner)?.OwnerCard;
        if (card != null)
            DeadBuildingsByCardId[card.Type.Id] = DeadBuildingsByCardId.GetValueOrDefault(card.Type.Id) + 1;
    }

    /// <summary>Adds damage to the score of the team's card with this type, or of its first card if the team has no such card.</summary>
    public void AddTotalDamageScore(CardType cardType, int damage) =>
        AddTotalDamageScore(Math.Max(0, Array.IndexOf(TeamCardTypeIds, cardType.Id)), damage);

    public void AddTotalDamageScore(int damage) => AddTotalDamageScore(0, damage);

    public void ProcessBattleEnd(BattleEndCauseType cause, int gameTime, BattleMode battleMode, DateTime multiSearchedTime)
    {
        (EndCause, BattleEndTime) = (cause, gameTime);
        var team = Field!.BattlePlayer!.Team;
        foreach (var card in team.CardList)
            beforeExp[card] = card.Exp;

        var isBoosted = battleMode == BattleMode.Multi && attackerPlayer!.IsBoostBattleExp(multiSearchedTime);
        var rate = isBoosted ? attackerPlayer!.BoostBattleExpRate : FixedPoint.ONE;
        var experience = (GetBattleExp() * rate).ToIntCeil();
        foreach (var card in team.CardList)
        {
            var bonus = attackerPlayer!.GetGeneralPassiveParamaters(team, GeneralAbilityLogicType.UnitExpUp, card.Type.Branch);
            card.AddExp(bonus.Calculate(experience), ResourceChangeReason.UNKNOWN, "::戦闘で取得");
            gotExp[card] = card.Exp - beforeExp[card];
        }
    }

    public void CalculateTrophy(Dictionary<int, int> downLimits) =>
        trophyResult = attackerPlayer!.CalculateGetTrophy(CurrentStars, Field!.User!, downLimits);

    public int GetTrophy() => trophyResult;

    public int GetCardExp(Card card) => gotExp[card];

    public int GetBeforeCardExp(Card card) => beforeExp[card];

    /// <summary>Gives the rewards to the player. Returns false if he had no room for some of them.</summary>
    /// <param name="hasLetters">
    /// Whether the server sends a letter with the rewards for which the player has no room. Otherwise cards are added without limit, because a stage
    /// gives its rewards only once.
    /// </param>
    public bool TrySetRewards(Player player, List<BattleRewardSet> rewards, ResourceChangeReason reason, bool hasLetters)
    {
        RewardList = rewards;
        var isComplete = true;
        foreach (var reward in rewards)
        {
            if (!hasLetters && reward.Reward is Card card)
                player.AddCardWithoutLimit(card);
            else
                isComplete &= reward.Reward.TryAddToPlayer(player, reason, "::戦闘の報酬");
        }
        return isComplete;
    }

    /// <summary>Returns a copy of the current score. Both objects share the team's arrays and <see cref="DestroyedTimes"/>.</summary>
    public BattleResult GetCloneForBattle() => new()
    {
        buildingNum = buildingNum,
        destroyedNum = destroyedNum,
        DestroyedCastle = DestroyedCastle,
        DeadBarrackUnits = DeadBarrackUnits,
        DeadAmbushUnits = DeadAmbushUnits,
        BattleEndTime = BattleEndTime,
        BonusCampaignInfo = BonusCampaignInfo,
        RemainingReinforcementUnitCount = RemainingReinforcementUnitCount,
        TotalDamageScore = TotalDamageScore,
        UsedReinforcements = UsedReinforcements,
        EndCause = EndCause,
        DeadBuildingsByCardId = new(DeadBuildingsByCardId),
        TeamCardTypeIds = TeamCardTypeIds,
        TeamScores = TeamScores,
        DestroyedTimes = DestroyedTimes,
        TeamCardLimitBreakCounts = TeamCardLimitBreakCounts,
    };

    public override string ToString()
    {
        var times = string.Join(",", DestroyedTimes.Select(static time => $"({time.t1}:{time.t2})"));
        return $"[BattleResult: DeadBarrackUnits={DeadBarrackUnits}, DeadAmbushUnits={DeadAmbushUnits}, CurrentValue={CurrentValue}, "
            + $"CurrentStars={CurrentStars}, UseReinforcementUnitCount={RemainingReinforcementUnitCount}, "
            + $"TotalDamageScore={TotalDamageScore}, UsedReinforcements={UsedReinforcements}, DestroyedTimes={times}]";
    }

    private void AddTotalDamageScore(int slot, int damage)
    {
        TeamScores[slot] += damage;
        TotalDamageScore += damage;
    }

    private int GetBattleExp() => CalculateBattleBonus(Field!.GetCastleLevel(), CurrentStars, CurrentValue, BonusCampaignInfo);
}
