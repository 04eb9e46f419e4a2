using Tovari;
using Velmora.RaidBossEvent;

namespace Velmora;

/// <summary>Restores the resource that event battles cost.</summary>
public class ResourceRecoveryItem(int typeId, int number) : Item<ResourceRecoveryItemType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.ResourceRecoveryItem;

    /// <summary>False for an item whose event can't be played now. The item box window doesn't list such items.</summary>
    public bool IsVisible => Type.ResourceType switch
    {
        ResourceType.ScoreEventResource => ScoreEventStoryData.GetPlayableChapter(null, Type.IntParam1) != null,
        ResourceType.RaidBossEventResource => AllStoryData.Wrapper.Get<RaidBossEventStoryData>()?.GetReleasedList(Player.Instance!)
            ?.Any(raid => raid.Id == Type.IntParam1 && raid.IsPlayable()) == true,
        _ => true,
    };

    /// <summary>Returns false for an item of a score event that can't be played now.</summary>
    /// <param name="message">The reason if the item can't be used; otherwise empty.</param>
    public bool CanUse(out string message)
    {
        var isOver = Type.ResourceType == ResourceType.ScoreEventResource && ScoreEventStoryData.GetPlayableChapter(null, Type.IntParam1) == null;
        message = isOver ? "イベント期間外です" : "";
        return !isOver;
    }

    public bool CanUse() => CanUse(out _);

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        ResourceRecoveryItemData.CreateResourceRecoveryItemData(fbb, Number, TypeId).Value;
}
