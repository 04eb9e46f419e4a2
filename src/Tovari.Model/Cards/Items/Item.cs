using Tovari;

namespace Velmora;

/// <summary>A stack of identical items. Each subclass has its own master table.</summary>
public abstract class Item(int typeId, int number) : IBattleRewardElement, ICardBoxElement, IFlatSerializable<ItemData>, IBaseFlatSerializable
{
    public abstract ItemBox.CategoryType CategoryType { get; }

    public int TypeId { get; private set; } = typeId;

    public int Number { get; private set; } = number;

    public int MaxNumber => int.MaxValue;

    /// <summary>In gems; 0 or less for an item that isn't sold.</summary>
    public virtual int Price => 0;

    /// <summary>Whether the item is released. Unreleased items can't be bought or used.</summary>
    public virtual bool IsReleased => true;

    public abstract string ItemName { get; }

    public abstract string Flavor { get; }

    public abstract string TexturePath { get; }

    public string DisplayName => ItemName;

    public string CategoryName => CategoryType.ToDisplayName();

    public bool CanBuy => Price > 0;

    public bool Any => Number > 0;

    public bool IsMax => Number >= MaxNumber;

    /// <summary>Creates the item from saved data, even if its master record is missing.</summary>
    public static Item CreateFromData(ItemData data) => data.SpecializationType switch
    {
        ItemDataSpec.EvolutionMaterialData when data.GetSpecialization(new EvolutionMaterialData()) is { } item
            => new EvolutionMaterial(item.TypeId, item.Number),
        ItemDataSpec.LimitBreakingMaterialData when data.GetSpecialization(new LimitBreakingMaterialData()) is { } item
            => new LimitBreakingMaterial(item.TypeId, item.Amount),
        ItemDataSpec.ConstructionTimeTicketData when data.GetSpecialization(new ConstructionTimeTicketData()) is { } item
            => new ConstructionTimeTicket(item.TypeId, item.Amount),
        ItemDataSpec.BoostBattleTicketData when data.GetSpecialization(new BoostBattleTicketData()) is { } item
            => new BoostBattleTicket(item.TypeId, item.Amount),
        ItemDataSpec.ActivateStoryMaterialData when data.GetSpecialization(new ActivateStoryMaterialData()) is { } item
            => new ActivateStoryMaterial(item.TypeId, item.Amount),
        ItemDataSpec.ResourceRecoveryItemData when data.GetSpecialization(new ResourceRecoveryItemData()) is { } item
            => new ResourceRecoveryItem(item.TypeId, item.Amount),
        ItemDataSpec.EventItemData when data.GetSpecialization(new EventItemData()) is { } item
            => new EventItem(item.TypeId, item.Amount),
        ItemDataSpec.StrategyPlanningItemData when data.GetSpecialization(new StrategyPlanningItemData()) is { } item
            => new StrategyPlanningItem(item.TypeId, item.Amount),
        ItemDataSpec.CardAbilityMaterialData when data.GetSpecialization(new CardAbilityMaterialData()) is { } item
            => new CardAbilityMaterial(item.TypeId, item.Number),
        _ => throw new InvalidDataException("Unknown ItemDataSpec : " + data.SpecializationType),
    };

    /// <summary>Returns how many items didn't fit.</summary>
    public int Add(int num)
    {
        if (num < 1)
            throw new ArgumentException("0以下を指定している！");
        var overflow = Math.Max(0, (int)((long)Number + num - MaxNumber));
        Number += num - overflow;
        return overflow;
    }

    public bool CanAdd(int num) => MaxNumber - Number >= num;

    public bool CanSubtruct(int num) => Number >= num;

    /// <summary>Returns how many items are left.</summary>
    public int Subtruct(int num)
    {
        if (num < 1)
            throw new ArgumentException("0以下を指定している！");
        if (!CanSubtruct(num))
            throw new InvalidOperationException("所持数よりも多い数を引こうとしている！");
        return Number -= num;
    }

    /// <summary>Returns false if some of the items didn't fit.</summary>
    public virtual bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm = "") =>
        player.ItemBox.AddItem(this, reason, comm) == 0;

    public Offset<ItemData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        // The values of ItemDataSpec are in the same order as the categories, but begin with one for "none".
        var item = ItemData.CreateItemData(fbb, (ItemDataSpec)(CategoryType + 1), SerializeSpecialization(fbb));
        if (finalize)
            ItemData.FinishItemDataBuffer(fbb, item);
        return item;
    }

    public void Deserialize(ItemData data)
    {
        var item = CreateFromData(data);
        (TypeId, Number) = (item.TypeId, item.Number);
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    public override string ToString() => $"{GetType().Name}({ItemName})[TypeId:{TypeId} Amount:{Number}]";

    protected abstract int SerializeSpecialization(FlatBufferBuilder fbb);
}

/// <summary>An item whose master records have the type T.</summary>
public abstract class Item<T>(int typeId, int number) : Item(typeId, number) where T : class, IItemType
{
    private T? type;

    public T Type => type ??= Master<T>.Get(TypeId);

    public override string ItemName => Type.Name ?? "";

    public override string Flavor => Type.Flavor ?? "";

    public override string TexturePath => Type.GetSpriteName();
}

/// <summary>A material that cards need to evolve.</summary>
public class EvolutionMaterial(int typeId, int number) : Item<EvolutionMaterialType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.EvolutionMaterial;

    /// <summary>Whether the material is of the special kind. With a server, the game assumes that free battles don't offer it.</summary>
    public bool IsLimitedMaterial => Type.MaterialKind == EvolutionMaterialKind.Special;

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        EvolutionMaterialData.CreateEvolutionMaterialData(fbb, Number, TypeId).Value;
}

/// <summary>A portrait without any use: limit breaks use up cards instead.</summary>
public class LimitBreakingMaterial(int typeId, int number) : Item<LimitBreakingMaterialType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.LimitBreakingMaterial;

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        LimitBreakingMaterialData.CreateLimitBreakingMaterialData(fbb, Number, TypeId).Value;
}

/// <summary>A material that unlocks abilities of cards.</summary>
public class CardAbilityMaterial(int typeId, int number) : Item<CardAbilityMaterialType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.CardAbilityMaterial;

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        CardAbilityMaterialData.CreateCardAbilityMaterialData(fbb, Number, TypeId).Value;
}

/// <summary>Meant to unlock a story, but no command can use it.</summary>
public class ActivateStoryMaterial(int typeId, int number) : Item<ActivateStoryMaterialType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.ActivateStoryMaterial;

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        ActivateStoryMaterialData.CreateActivateStoryMaterialData(fbb, Number, TypeId).Value;
}

/// <summary>An item to collect during an event. Quests count how many the player wins in battles.</summary>
public class EventItem(int typeId, int number) : Item<EventItemType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.EventItem;

    public override bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm = "")
    {
        var overflow = player.ItemBox.AddItem(this, reason, comm);
        player.QuestData.UpdateWithCount(QuestConditionType.GotEventItemCount, Number - overflow, [TypeId]);
        return overflow == 0;
    }

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) => EventItemData.CreateEventItemData(fbb, Number, TypeId).Value;
}

/// <summary>A plan with which players create a map of a raid boss event.</summary>
public class StrategyPlanningItem(int typeId, int number) : Item<StrategyPlanningItemType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.StrategyPlanningItem;

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        StrategyPlanningItemData.CreateStrategyPlanningItemData(fbb, Number, TypeId).Value;
}
