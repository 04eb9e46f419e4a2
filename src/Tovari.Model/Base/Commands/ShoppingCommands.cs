using Velmora;

namespace Tovari;

/// <summary>Shortens a construction by as many tickets as it needs, or as there are.</summary>
[WireType]
public class UseTimeTicketCommand(int targetMapPosition) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int TargetMapPosition { get; set; } = targetMapPosition;

    /// <summary>Something was shortened.</summary>
    public bool Result { get; private set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var element = player.Field.GetMapElement(TargetMapPosition) ?? throw new VokCommonException("座標に対象の施設が存在しません。");
        var ticket = player.ItemBox.GetConstructionTimeTicket();
        ticket.CanInstantCompete(element, out var count);
        Result = count > 0;
        if (!Result)
            return;
        ticket.Subtruct(count);
        element.ShortcutBuildingTime(ConstructionTimeTicket.GetTotalShortcutTimeSpan(count), false);
    }
}

/// <summary>The player has seen the new statues in his storage.</summary>
[WireType]
public class ClearNewStoredCountCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.StorageData.ClearNew();
}
