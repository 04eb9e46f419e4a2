/*
 * Turns the player's state into a FlatBuffers record and back. Serialize takes back the cards lent
 * for the tutorial, repairs the teams, writes the tables and then lends the cards again.
 * SerializePlayerData writes the public part and adds the private part unless the player is
 * anonymous; on reading, a missing private part is what makes a player anonymous. Deserialize
 * first fills the fields and then derives what depends on them, such as ranks, rating, generals
 * and valid teams. Both directions have to cover the same values.
 */
namespace Tovari;

/// <summary>Serializes the player. His private data is in a separate part, which the records of other players don't have.</summary>
public partial class Player
{
    /// <summary>The version of the masters with which the rating was calculated.</summary>
    private int serializedMasterVersion;

    private DateTime lastChangeNameDate;
    /// <summary>
    /// Null until a record is loaded or the QuestData property creates it; OptimizeBattleTarget
    /// sets it back to null.
    /// </summary>
    private QuestData? questData;
    private StampDatabase? stampDatabase;

    public Offset<PlayerData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // Cards that are lent for the tutorial aren't saved.
        var lentCards = tutorialOwnCards == null ? null : Cards.Take(tutorialOwnCards.Length).ToArray();
        // SetTutorialCard puts lent cards at the start of the box, so they had to be copied from
        // there before this call restores the player's own cards and clears tutorialOwnCards.
        CancelTutorialCard();
        // Has to follow the cancellation, because a lent card would otherwise count as a card of
        // the team. It also corrects selectedTeamIndex, which SerializePlayerData reads from the
        // field and not through the checking property.
        GuaranteeTeamsSane();
        var offset = SerializePlayerData(fbb);
        if (lentCards != null)
            SetTutorialCard(lentCards);
        // Finishing makes this table the root of the buffer, so a caller that nests the player in
        // another table must pass false.
        if (finalize)
            PlayerData.FinishPlayerDataBuffer(fbb, offset);
        return offset;
    }

    public void Deserialize(PlayerData data)
    {
        // Set before the rest, because the read-only state of the field and GuaranteeTeamsSane at
        // the end depend on it.
        IsAnonymous = data.PrivateData == null;
        if (data.PrivateData is { } own)
            DeserializePrivateData(own);
        (Id, serializedMasterVersion, Name) = (data.UserId, data.SerializedMasterVersion, data.Name ?? "");
        (selectedTeamIndex, ratingCache, RankType, PreviousRankType) =
            (data.SelectedTeamIndex, data.RatingCache, data.RankType, data.PreviousRankType);
        Field = new Field { IsReadOnly = IsAnonymous };
        Field.Deserialize(data.Field ?? throw RecordVerifier.CreateError("the player", "has no field"), this);
        Teams = [.. FlatArray.Deserialize<Team, TeamData>(data.TeamsLength, data.GetTeams)];
        Cards = [.. FlatArray.Deserialize<Card, CardData>(data.CardsLength, data.GetCards)];
        Resources = data.UserResources is { } wallet ? new UserResources(wallet, Id) : new UserResources(Id);
        if (data.ItemBox is { } box)
            ItemBox.Deserialize(box);
        // Global counts are stored as two parallel vectors: id i belongs to value i. ToDictionary
        // throws if a quest or count id occurs twice.
        questData = new QuestData(
            FlatArray.Deserialize<Quest, QuestFlatData>(data.QuestsLength, data.GetQuests).ToDictionary(static quest => quest.Id),
            Enumerable.Range(0, data.GlobalCountIdsLength).ToDictionary(data.GetGlobalCountIds, data.GetGlobalCountValues));

        if (RankType == RankType.None || PreviousRankType == RankType.None)
            InitializeRank();
        // The stored rating is only valid for the masters it was calculated with. After an update
        // of the masters it is calculated again, once the field, teams and cards are loaded.
        if (serializedMasterVersion != Masters.VERSION)
        {
            UpdateRating();
            serializedMasterVersion = Masters.VERSION;
        }
        // The loaded field counts as the newest state of the castle. With a record loaded at
        // 12:00:05, a notification about units from 12:00:03 is ignored, so they aren't added
        // twice.
        reinforcementUpdateTime = TimeService.UtcNow;
        unlockedGenerals = FlatArray.Deserialize<General, GeneralData>(data.UnlockedGeneralsLength, data.GetUnlockedGenerals)
            .ToDictionary(static general => general.TypeId);
        // A record without generals gets the same initial ones as a new player.
        if (unlockedGenerals.Count > 0)
            RefreshGeneralPassiveParameters();
        else
            InitializeGenerals();
        // Adds to the types that are already listed, so types of cards the player no longer has
        // are kept. Duplicates are removed afterwards.
        Cards.ForEach(card => GotCardTypeIdList.Add(card.Type.Id));
        GotCardTypeIdList = [.. GotCardTypeIdList.Distinct()];
        // Comes last because it needs the loaded teams and cards, and may select another team or
        // add a card.
        GuaranteeTeamsSane();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private Offset<PlayerData> SerializePlayerData(FlatBufferBuilder fbb)
    {
        // FlatBuffers can't build a vector, string or table while another table is open, so the
        // nested parts are all written before CreatePlayerData. A default offset leaves the entry
        // out, which Deserialize reads as an anonymous player.
        var privateData = IsAnonymous ? default : SerializePrivateData(fbb);
        var field = Field.Serialize(fbb, false);
        var teams = PlayerData.CreateTeamsVector(fbb, FlatArray.Serialize(fbb, Teams));
        var cards = PlayerData.CreateCardsVector(fbb, FlatArray.Serialize(fbb, Cards));
        var generals = PlayerData.CreateUnlockedGeneralsVector(fbb, FlatArray.Serialize(fbb, unlockedGenerals.Values.ToArray()));
        var wallet = Resources.Serialize(fbb, false);
        var quests = PlayerData.CreateQuestsVector(fbb, FlatArray.Serialize(fbb, QuestData.Quests.ToArray()));
        var itemBox = ItemBox.Serialize(fbb, false);
        var name = fbb.CreateString(Name);
        // Sorted, so that equal counts result in equal bytes. This allows comparing the server's record with the client's.
        var counts = QuestData.GlobalCount.OrderBy(static count => count.Key).ToList();
        var countIds = PlayerData.CreateGlobalCountIdsVector(fbb, [.. counts.Select(static count => count.Key)]);
        var countValues = PlayerData.CreateGlobalCountValuesVector(fbb, [.. counts.Select(static count => count.Value)]);
        return PlayerData.CreatePlayerData(
            fbb, privateData, field, Id, serializedMasterVersion, name, selectedTeamIndex, ratingCache, teams, cards, wallet,
            RankType, PreviousRankType, generals, quests, countIds, countValues, itemBox);
    }

    private Offset<PlayerPrivateData> SerializePrivateData(FlatBufferBuilder fbb)
    {
        // Sorted, so that equal sets result in equal bytes.
        var newCards = newCardsSet.Count == 0 ? default : PlayerPrivateData.CreateNewCardsVector(fbb, [.. newCardsSet.Order()]);
        var stages = StageResults.Serialize(fbb, false);
        var storage = StorageData.Serialize() is { } statues ? PlayerPrivateData.CreateStorageDataVector(fbb, statues) : default;
        var settings = Settings.Serialize(fbb, false);
        // Uses the field, because reading the StampDatabase property would create an empty
        // database. Without one the entry is left out and stays null after loading.
        var stamps = stampDatabase?.Serialize(fbb, false) ?? default;
        // ToBinary keeps the kind of a time as well as its ticks, and GetRaw gives the exact
        // fixed-point value. DeserializePrivateData reverses both with FromBinary and
        // CreateFromRaw.
        return PlayerPrivateData.CreatePlayerPrivateData(
            fbb, newCards, lastChangeNameDate.ToBinary(), InitialMaxCardCount, FinalMaxCardCount, ExpendMaxCardCountValue,
            ExpendMaxCardCountCost, ExpendedMaxCardCount, LastOpenedSingleStageId, IsShowSideStageSummaryPopup,
            AlertIdAllocator.AlertSequence, TutorialData.CurrentStep, TutorialData.HasGotRewords, stages, cardIdSequence, storage,
            (ushort)StorageData.NewCount, BoostBattleExpEndTime.ToBinary(), BoostBattleEvolutionMaterialEndTime.ToBinary(),
            BoostBattleExpRate.GetRaw(), BoostBattleEvolutionMaterialRate.GetRaw(), settings, stamps);
    }

    private void DeserializePrivateData(PlayerPrivateData data)
    {
        // The set is refilled and not replaced, so ids from before the load have to go first.
        newCardsSet.Clear();
        newCardsSet.UnionWith(FlatArray.ToNumbers<long>(data.GetNewCardsBytes()));
        lastChangeNameDate = DateTime.FromBinary(data.LastChangeNameDate);
        // An absent number reads as 0 in FlatBuffers. In that case the current limits stay in
        // force.
        if (data.InitialMaxCardCount != 0)
            ResetMaxCardConstant(data.InitialMaxCardCount, data.FinalMaxCardCount, data.ExpendMaxCardCountValue, data.ExpendMaxCardCountCost);
        ExpendedMaxCardCount = data.ExpendedMaxCardCount;
        (LastOpenedSingleStageId, IsShowSideStageSummaryPopup) = (data.LastOpenedSingleStageId, data.IsShowSideStageSummaryPopup);
        AlertIdAllocator = new AlertIdAllocator(data.AlertSequence);
        TutorialData = new TutorialData(data.TutorialStep, data.GotTutorialReward);
        StageResults = new(data.StageResultDatabase);
        cardIdSequence = data.CardIdSequence;
        StorageData = StorageData.Deserialize(FlatArray.ToNumbers<uint>(data.GetStorageDataBytes()), data.NewStoredCount);
        (BoostBattleExpEndTime, BoostBattleEvolutionMaterialEndTime) =
            (DateTime.FromBinary(data.BoostBattleExpEndTime), DateTime.FromBinary(data.BoostBattleEvolutionMaterialEndTime));
        (BoostBattleExpRate, BoostBattleEvolutionMaterialRate) =
            (FixedPoint.CreateFromRaw(data.BoostBattleExpRate), FixedPoint.CreateFromRaw(data.BoostBattleEvolutionMaterialRate));
        Settings = new UserSettings(data.UserSettings);
        stampDatabase = data.StampDatabase is { } stamps ? new StampDatabase(stamps) : null;
    }
}
