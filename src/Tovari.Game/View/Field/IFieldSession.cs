namespace Tovari;

/// <summary>The part of the session that the view of a field uses.</summary>
public interface IFieldSession
{
    bool IsBuildMode { get; }

    bool IsPrebattleMode { get; }

    /// <summary>Also true in replays.</summary>
    bool IsBattleMode { get; }

    bool IsReplayMode { get; }

    /// <summary>Also true in scout mode.</summary>
    bool IsVisitorMode { get; }

    bool IsScoutMode { get; }

    bool IsPeacefulMode { get; }

    /// <summary>Whether units can stroll through the base that is shown.</summary>
    bool IsPeacefulUnitsMode { get; }

    /// <summary>True before a battle, in replays and in the bases of other players; false during a battle.</summary>
    bool IsAccessLimited { get; }

    /// <summary>Whether the player can select only headquarters, not buildings.</summary>
    bool IsDetailsOnly { get; }

    bool CanSelectBuildings { get; }

    /// <summary>Id of the attacked stage or tutorial map; null if there is none.</summary>
    int? StoryStageId { get; }

    /// <summary>Speed factor of the simulation: 1 is normal, 0 pauses the battle.</summary>
    FixedPoint LogicSpeed { get; }

    /// <summary>Created on first access.</summary>
    PlaceTileRenderer PlaceTileRenderer { get; }

    FloatingTextLabel FloatingTextLabel { get; }

    /// <summary>Removes the tiles if <see cref="PlaceTileRenderer"/> was already created.</summary>
    void ClearPlaceTiles();

    /// <param name="localOnly">Whether to ignore the command outside the player's own base.</param>
    void ExecutePlayerCommand(PlayerCommand playerCommand, bool localOnly = false);

    /// <summary>Ignores the command outside the player's own base.</summary>
    void ExecutePlayerCommandIfAllowed(PlayerCommand playerCommand);

    void SendAddReplayStep(ControlEvent controlEvent);

    void InitializePeacefulUnitsMode();

    void CreateBuildModeUnits();

    /// <summary>Stops the simulation of the strolling units, but doesn't remove them.</summary>
    void DestroyBuildModeUnits();

    void EnqueueBuildingUnits(MapElement mapElem, Card? card);

    void RemoveFromBuildModeUnitQueue(MapElement mapElem);

    void ReplaceInBuildModeUnitQueue(MapElement oldElem, MapElement? newElem);
}
