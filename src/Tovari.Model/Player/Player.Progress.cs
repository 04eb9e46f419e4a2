namespace Tovari;

/// <summary>The player's progress: rank, strength and stages.</summary>
public partial class Player
{
    // Maximum number of evolution stages of a card. Their type ids are consecutive.
    private const int MAX_EVOLUTION_STAGES = 10;

    /// <summary>With this many more trophies than his opponent, a player is expected to win ten times as often as he loses.</summary>
    private const int TROPHIES_FOR_TENFOLD_ODDS = 400;
    private const int MAX_TROPHY_CHANGE = 59;
    private const int MIN_TROPHY_CHANGE = -39;

    private int ratingCache;

    public RankType RankType { get; set; }

    /// <summary>The rank before the last update.</summary>
    public RankType PreviousRankType { get; set; }

    public int Trophy => Resources.GetResourceAmountByType(ResourceType.Trophy);

    /// <summary>The furthest stage of the main story that is no longer announced.</summary>
    public int LastOpenedSingleStageId { get; private set; }

    /// <summary>The stage of the main story that is marked as new; −1 for none. It may still be locked.</summary>
    public int NotPlaySingleStageId { get; set; } = -1;

    /// <summary>The side stages that are no longer new to the player, because he has attacked them or seen the news about them.</summary>
    public List<int> OpenedSideStageIdList { get; set; } = [];

    /// <summary>The side stages that are open, but haven't been tried yet.</summary>
    public List<int> NotPlaySideStageIdList { get; set; } = [];

    /// <summary>Whether the player has seen the explanation of side stories.</summary>
    public bool IsShowSideStageSummaryPopup { get; set; }

    /// <summary>Not saved and not used: the time of the last reading is queried from the server instead.</summary>
    public DateTime LastReadNewsListDate { get; set; }

    /// <inheritdoc cref="LastReadNewsListDate"/>
    public DateTime LastReadDirectMessageDate { get; set; }

    /// <summary>The scenes that the player has read. With a server, the game gets them from there instead.</summary>
    public StoryDatabase Stories { get; } = new();

    /// <summary>The player's posts. With a server, the game gets them from there instead.</summary>
    public List<TweetMessage> Tweets { get; set; } = [];

    /// <summary>The player's progress in score events. With a server, the game gets it from there instead.</summary>
    public List<ScoreEventPlayer> ScoreEvents { get; } = [];

    /// <summary>Returns the player's progress in a score event. Creates it if there is none yet.</summary>
    public ScoreEventPlayer GetScoreEvent(int eventId)
    {
        if (ScoreEvents.Find(record => record.EventId == eventId) is { } existing)
            return existing;
        var record = new ScoreEventPlayer(Id, eventId);
        ScoreEvents.Add(record);
        return record;
    }

    public void UpdateRank() => (PreviousRankType, RankType) = (RankType, Rank.CalculateGetRank(Trophy));

    /// <summary>Sets the current and the previous rank to the same value, because a difference stands for a rise or fall.</summary>
    private void InitializeRank() => PreviousRankType = RankType = Rank.CalculateGetRank(Trophy);

    public int GetRating() => ratingCache;

    /// <summary>Calculates the strength of the base, including the cards in its barracks.</summary>
    public void UpdateRating()
    {
        var sum = Field.MapElements.Sum(static element => (long)element.Strength + ((element as Barrack)?.Card?.Strength ?? 0));
        ratingCache = (int)Math.Min(sum, int.MaxValue);
    }

    /// <summary>Returns the change of the attacker's trophies, which is never below the limit.</summary>
    /// <param name="trophyDownLimits">The lowest possible change for each number of stars.</param>
    public int CalculateGetTrophy(int stars, Player defender, Dictionary<int, int> trophyDownLimits) =>
        CalculateGetTrophy(stars, defender.Trophy, trophyDownLimits);

    public int CalculateGetTrophy(int stars, int targetTrophy, Dictionary<int, int> trophyDownLimits)
    {
        var expectation = FixedPoint.Exp10(FixedPoint.Create(targetTrophy - Trophy) / TROPHIES_FOR_TENFOLD_ODDS).GetRaw();
        var chance = (256 << 16) / (expectation + 256);
        var change = stars > 0 ? stars * 20 * (65536 - chance) : 40 * -chance;
        change = (change + 128 >> 8) + 128 >> 8;
        return Math.Max(trophyDownLimits[stars], stars > 0 ? Math.Clamp(change, 0, MAX_TROPHY_CHANGE) : Math.Clamp(change, MIN_TROPHY_CHANGE, 0));
    }

    /// <summary>Returns the price of a search for opponents.</summary>
    public (ResourceType Type, int Amount) CalculateSearchBattleTargetsResource() => (ResourceType.Gold, Field.Castle!.BattleCost);

    /// <summary>Updates the quests after a free, war, league or tournament battle.</summary>
    /// <param name="isSpecialBattle">Whether the battle was part of a war, a league or a tournament.</param>
    public void ProcessBattleResult(BattleResultData data, int castleLevel, bool isSpecialBattle, bool isTournament)
    {
        var result = data.BattleResult;
        var team = Teams[data.SelectedTeam];
        if (result.Won && !isSpecialBattle)
        {
            QuestData.Update(QuestConditionType.WinBattle, []);
            QuestConditionUtils.UpdateBeatCastleLevelCondition(this, castleLevel);
            QuestData.Update(QuestConditionType.WinWithGeneral, [team.GetGeneral(this).TypeId]);
            QuestConditionUtils.UpdateWonWithTeamSize(this, team.CardList.Count);
        }
        if (!result.Won)
            QuestData.Update(QuestConditionType.LoseBattle, []);
        if (isSpecialBattle)
        {
            if (isTournament)
                QuestData.UpdateWithCount(QuestConditionType.TournamentStarCount, result.CurrentStars, []);
        }
        else
        {
            if (result.UsedReinforcements)
                QuestData.Update(QuestConditionType.UseReinforcements, []);
            QuestData.UpdateWithCount(QuestConditionType.FreeBattleStar, result.CurrentStars, []);
            QuestConditionUtils.UpdateBreakBuildingCondition(data.DestroyedBuildingCountsByType, this);
            foreach (var (typeId, count) in result.DeadBuildingsByCardId)
            {
                if (count > 0 && Master<CardType>.GetOrDefault(typeId) is { } type)
                    QuestConditionUtils.UpdateDefeatedByCardType(this, type, count);
            }
        }
        QuestData.UpdateWithCount(QuestConditionType.DefeatedDefenceUnit, result.DeadBarrackUnits, []);
        QuestData.UpdateWithCount(QuestConditionType.DefeatedByPoison, data.PoisonCount, []);
        QuestConditionUtils.UpdateConsecutiveWinCondition(this, result.Won);
    }

    /// <summary>Removes all obstacles that are cleared by now, and gives the player the gems for them.</summary>
    public void CashCompletedObstacles()
    {
        foreach (var obstacle in Field.GetCompletedObstacles())
        {
            var gems = obstacle.GetRandomGemAmount();
            obstacle.Destroy();
            obstacle.LogRemoveKPI(Id);
            Resources.Gems!.AddForFree(gems, ResourceChangeReason.REMOVE_OBSTACLE_REWARD, "::障害物の排除から");
            QuestData.Update(QuestConditionType.RemoveObstacle, []);
        }
    }

    /// <summary>
    /// Returns the latest stage of the main story if it is open and comes after <see cref="LastOpenedSingleStageId"/>; otherwise −1.
    /// </summary>
    public int GetNewSinglePlayerStageId() => SinglePlayerData.Instance.GetLatestStage(this) is { } latest
        && IsBeyondLastOpenedStage(latest) && latest.ReleaseCondition?.CheckCondition(this) != false ? latest.Id : -1;

    /// <summary>Stops the announcement of main stages up to this one. Marks the stage as new if no other stage is marked.</summary>
    public void UpdateLastOpenedSingleStageId(int stageId)
    {
        if (SinglePlayerData.GetCampaignByStageId(stageId) is { } stage && IsBeyondLastOpenedStage(stage))
            LastOpenedSingleStageId = stageId;
        if (NotPlaySingleStageId == -1)
            NotPlaySingleStageId = stageId;
    }

    /// <summary>Returns the furthest available stage of each side story, if it is new to the player.</summary>
    public List<int> GetNewSideStoryStageIds()
    {
        var stages = new List<int>();
        foreach (var area in StageResults.GetUnlockAreaListForSideStoryStage(SideStoryData.Instance, GotCardTypeIdList))
        {
            var stage = StageResults.GetUnlockStageListForSideStoryStage(area, GotCardTypeIdList)[^1];
            var cardId = SideStoryData.GetCardType(area, stage).Id;
            if (!OpenedSideStageIdList.Contains(stage.id) && GotCardTypeIdList.Exists(id => id >= cardId && id < cardId + MAX_EVOLUTION_STAGES))
                stages.Add(stage.id);
        }
        return stages;
    }

    /// <summary>Returns whether the stage comes after <see cref="LastOpenedSingleStageId"/>. Also true if that isn't set yet.</summary>
    private bool IsBeyondLastOpenedStage(Campaign stage) =>
        SinglePlayerData.GetCampaignByStageId(LastOpenedSingleStageId) is not { } last || stage > last;

    public void UpdateNotPlaySideStageIdList() => NotPlaySideStageIdList.AddRange(GetNewSideStoryStageIds().Except(NotPlaySideStageIdList));
}

[WireType]
public class UpdateRankCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.UpdateRank();
}

[WireType]
public class UpdateLastOpenedSingleStageIdCommand(int stageId) : PlayerCommand
{
    private readonly int stageId = stageId;

    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.UpdateLastOpenedSingleStageId(stageId);
}

/// <summary>Stores that the player has seen the explanation of side stories.</summary>
[WireType]
public class UpdateIsShowSideStageSummaryPopupCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.IsShowSideStageSummaryPopup = true;
}
