using Velmora;

namespace Tovari;

/// <summary>
/// Evolves cards, one at a time. Can't be upgraded. In the master data, level 0 contains the price of a town's first laboratory, level 1 that of the
/// second one, and so on.
/// </summary>
public class EvolutionLaboratory : Building
{
    private const long NO_CARD = -1;

    /// <summary>Start of the current or last evolution; the default value before the first one.</summary>
    private DateTime evolutionStartedTime;
    private event Action<EvolutionState>? changeEvolutionObservers;

    public enum EvolutionState : byte
    {
        None,
        Execute,
        /// <summary>The time is over, but the player hasn't finished the evolution yet.</summary>
        End,
    }

    /// <summary>
    /// Raised when the player starts or finishes an evolution, but not when its time is over. Adding a handler also calls all handlers.
    /// </summary>
    public event Action<EvolutionState>? ChangeEvolutionObservers
    {
        add
        {
            changeEvolutionObservers += value;
            ExecuteEvolutionObservers();
        }
        remove => changeEvolutionObservers -= value;
    }

    /// <summary>ID of the card that evolves; null while the laboratory is idle.</summary>
    public long? EvolutionElemId { get; private set; }

    public TimeSpan EvolutionNeedTime { get; private set; }

    public bool IsExecuteEvolution => EvolutionElemId != null;

    public Card? EvolutionCard => EvolutionElemId is { } id ? Owner.GetCardsBy(id) : null;

    public DateTime EvolutionEndDate => evolutionStartedTime + EvolutionNeedTime;

    /// <summary>Time until <see cref="EvolutionEndDate"/>; negative afterwards.</summary>
    public TimeSpan RemainingTime => EvolutionEndDate - TimeService.CommandTime;

    /// <summary>Whether the time of the evolution is over. Only meaningful while <see cref="IsExecuteEvolution"/> is true.</summary>
    public bool IsEndEvolution => RemainingTime <= TimeSpan.Zero;

    /// <summary>Price for finishing the evolution immediately.</summary>
    public int FinishGems => ConversionUtils.TimeToGems((int)(RemainingTime.Ticks / TimeSpan.TicksPerSecond) + 1);

    public override MapType MapType => MapType.EvolutionLaboratory;

    private Player Owner => Field.User!;

    /// <summary>Returns a completed laboratory that isn't in use; null for none.</summary>
    public static EvolutionLaboratory? FindIdle(Field field) => field.MapElements.OfType<EvolutionLaboratory>()
        .FirstOrDefault(static laboratory => !laboratory.IsExecuteEvolution && laboratory.IsCompleted());

    public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

    public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

    public override MapElementMaster? GetUpgradeMaster() => null;

    public EvolutionState GetState() =>
        !IsExecuteEvolution ? EvolutionState.None : IsEndEvolution ? EvolutionState.End : EvolutionState.Execute;

    public void ExecuteEvolutionObservers() => changeEvolutionObservers?.Invoke(GetState());

    /// <summary>
    /// Returns the materials that the card needs, each with the needed number or, if the player has fewer, with the number that he has.
    /// </summary>
    public List<Pair<EvolutionMaterial, int>> GetAutoSelectEvolutionMaterials(Card baseElement, out bool canEvolve)
    {
        canEvolve = baseElement.HasEvolutionMaterials(Owner);
        return [.. baseElement.GetEvolutionMaterialTypes().Select(need =>
        {
            var item = (EvolutionMaterial)Owner.ItemBox.SafeGetItem(ItemBox.CategoryType.EvolutionMaterial, need.Key.Id);
            return new Pair<EvolutionMaterial, int>(item, Math.Min(need.Value, item.Number));
        })];
    }

    /// <summary>Pays for the evolution and starts it.</summary>
    public void BeginEvolution(Card baseElem)
    {
        if (IsExecuteEvolution)
            throw new VokCommonException("すでに鍛錬を実行中です。");
        switch (baseElem.CheckSelectEvolution(Owner))
        {
            case CanEvolveType.Ok:
                break;
            case CanEvolveType.MaterialsMissing:
                throw new VokCommonException("財宝が不足しています。");
            case CanEvolveType.ResourcesTooLow:
                throw new VokCommonException("資源が足りません！");
            default:
                throw new VokCommonException("鍛錬できないキャラが選択されています。");
        }

        foreach (var (material, count) in baseElem.GetEvolutionMaterialTypes())
        {
            Owner.ItemBox.SubtructItem(ItemBox.CategoryType.EvolutionMaterial, material.Id, count,
                ResourceChangeReason.EVOLUTION_COST, "::キャラ進化の素材として使用");
        }
        var (type, amount) = baseElem.GetEvolutionResource();
        Owner.Resources.GetResourceByType(type)!.Subtract(amount, ResourceChangeReason.EVOLUTION_COST, "::キャラ進化に使用");
        (EvolutionElemId, evolutionStartedTime, EvolutionNeedTime) = (baseElem.Id, TimeService.CommandTime, baseElem.EvolutionTime);
        ExecuteEvolutionObservers();
    }

    /// <param name="isForce">Whether the evolution may end before its time is over.</param>
    public void EndEvolution(bool isForce)
    {
        if (!IsExecuteEvolution)
            throw new VokCommonException("鍛錬が実行されていません。");
        if (!isForce && !IsEndEvolution)
            throw new VokCommonException("まだ鍛錬が終わっていません。");
        var card = EvolutionCard ?? throw new VokCommonException("鍛錬を実行中のキャラが存在していません。");
        card.Evolve();
        EvolutionElemId = null;
        Owner.QuestData.Update(
            QuestConditionType.EvolutionLevel, QuestConditionUtils.GetEvolutionLevel(card.Type.Element, card.Type.EvolutionLevel()));
        Owner.CallCardEvolveObservers(card.Type, isForce);
        ExecuteEvolutionObservers();
        PlayStatistics.Instance.ReportEvent("evolution");
    }

    public override void ResetFutureStartTimes(DateTime now)
    {
        base.ResetFutureStartTimes(now);
        // The start is in the future if it was stored while the system clock was ahead.
        evolutionStartedTime = TimeService.Min(evolutionStartedTime, now);
    }

    /// <summary>Continues a running evolution in the new building.</summary>
    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        if (father is EvolutionLaboratory old)
            (EvolutionElemId, evolutionStartedTime, EvolutionNeedTime) = (old.EvolutionElemId, old.evolutionStartedTime, old.EvolutionNeedTime);
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        if (data.GetSpecialization(new EvolutionLaboratoryData()) is not { } record)
            return;
        EvolutionElemId = record.ExecuteEvolutionElemId == NO_CARD ? null : record.ExecuteEvolutionElemId;
        evolutionStartedTime = DateTime.FromBinary(record.EvolutionStartedTime);
        EvolutionNeedTime = new TimeSpan(record.EvolutionNeedTime);
    }

    protected override void ClearCommonDelegates()
    {
        base.ClearCommonDelegates();
        changeEvolutionObservers = null;
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.EvolutionLaboratoryData;
        offset = EvolutionLaboratoryData.CreateEvolutionLaboratoryData(
            fbb, EvolutionElemId ?? NO_CARD, evolutionStartedTime.ToBinary(), EvolutionNeedTime.Ticks).Value;
    }
}

[WireType]
public class BeginEvolutionCommand : BuildingCommand<EvolutionLaboratory>
{
    public long BaseCardId { get; set; }

    protected override void Execute(Player player, EvolutionLaboratory building) => building.BeginEvolution(
        player.GetCardsBy(BaseCardId) ?? throw new VokCommonException("鍛錬するキャラが選択されていないか、存在しません。"));
}

[WireType]
public class EndEvolutionCommand : BuildingCommand<EvolutionLaboratory>
{
    protected override void Execute(Player player, EvolutionLaboratory building) => building.EndEvolution(false);
}

[WireType]
public class FinishEvolutionByGemsCommand : BuildingCommand<EvolutionLaboratory>
{
    protected override void Execute(Player player, EvolutionLaboratory building)
    {
        if (!building.IsExecuteEvolution)
            throw new VokCommonException("鍛錬が実行されていません。");
        var price = building.FinishGems;
        if (!player.Resources.Gems!.CanAfford(price))
            throw new VokCommonException("紅玉が足りません！");
        var type = building.EvolutionCard?.Type.Id;
        var target = $"{type + 1}短縮時間【{building.RemainingTime}】";
        building.EndEvolution(true);
        var spent = player.Resources.Gems.Subtract(price, ResourceChangeReason.FINISH_EVOLUTION, "::キャラ進化の即時完了に使用", target);
        PlayStatistics.Instance.ReportUsedGems(spent, $"{type}");
    }
}
