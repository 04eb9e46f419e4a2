using Velmora;

namespace Tovari;

/// <summary>Uses construction tickets to shorten the work on an element: as many as necessary, or all if the player has fewer.</summary>
[WireType]
public class UseTimeTicketCommand(int targetMapPosition) : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int TargetMapPosition { get; set; } = targetMapPosition;

    /// <summary>Whether any ticket was used.</summary>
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

/// <summary>Marks the new statues in the player's storage as seen.</summary>
[WireType]
public class ClearNewStoredCountCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.StorageData.ClearNew();
}
