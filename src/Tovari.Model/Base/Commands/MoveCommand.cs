/*
 * Checks the entire request before it touches the map, so a single invalid entry rejects all
 * moves. The elements are first collected from their old positions, then their targets are tested
 * as a group, and finally the moves run in two passes. Each rejection is logged as a warning and
 * thrown as an exception.
 */
namespace Tovari;

/// <summary>Moves several elements at the same time, so that they can swap positions.</summary>
[WireType]
public class MoveCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    // Parallel lists: entries with the same index belong to one element. The IDs are master IDs.
    public List<int> BuildingId { get; set; } = [];

    public List<int> OldPosition { get; set; } = [];

    public List<int> NewPosition { get; set; } = [];

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        // Zip stops at the shortest list, so without this check surplus entries would be dropped
        // silently.
        if (BuildingId.Count != OldPosition.Count || BuildingId.Count != NewPosition.Count)
        {
            LogService.LogWarning($"User {player} attempted to move but input arrays had mismatched sizes!");
            throw new VokCommonException("無効な建物移動です。");
        }
        var field = player.Field;
        var elements = new List<MapElement>();
        foreach (var (id, position, target) in BuildingId.Zip(OldPosition, NewPosition))
        {
            var element = field.GetMapElement(position);
            // The master ID must match too, which catches a request based on a different layout
            // from the one on the field.
            if (element == null || element.GetId() != id || !element.CanMove())
            {
                LogService.LogWarning($"User {player} attempted to move {id} from {position} to {target}, "
                    + $"which was invalid (target {element?.GetId().ToString() ?? "null"})");
                throw new VokCommonException("その建物を移動できません！");
            }
            elements.Add(element);
        }
        // Elements and targets are tested together, because a target may be occupied by an element
        // that is itself about to move.
        if (!field.IsPositionAvailable(elements, NewPosition))
        {
            LogService.LogWarning($"User {player} attempted to move {string.Join(',', BuildingId)} from {string.Join(',', OldPosition)} "
                + $"to {string.Join(',', NewPosition)}, which was invalid (IsPositionAvailable returned false)");
            throw new VokCommonException("移動先に既に建物があります。");
        }

        var targets = NewPosition.ConvertAll(field.Map.GetFixedPointPositionFromMapPosition);
        // Every first half runs before any second half. When A goes from 5 to 9 and B from 9 to 5,
        // both have begun to move before either one finishes.
        foreach (var (element, target) in elements.Zip(targets))
            element.MoveFirstHalf(target);
        foreach (var (element, target) in elements.Zip(targets))
        {
            // Has to be read before the second half, since the log entry compares it with the
            // position afterwards.
            var from = element.Position;
            element.MoveSecondHalf(target);
            element.LogMoveKPI(player.Id, from, element.Position);
        }
    }
}
