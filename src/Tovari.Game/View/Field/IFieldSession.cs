namespace Tovari;

/// <summary>The part of the session that the view of a field uses.</summary>
public interface IFieldSession
{
    bool IsBuildMode { get; }

    bool IsPrebattleMode { get; }

    bool IsBattleMode { get; }

    bool IsReplayMode { get; }

    bool IsVisitorMode { get; }

    bool IsScoutMode { get; }

    bool IsPeacefulMode { get; }

    bool IsPeacefulUnitsMode { get; }

    bool IsAccessLimited { get; }

    bool IsDetailsOnly { get; }

    bool CanSelectBuildings { get; }

    /// <summary>Id of the current stage of a story or an event, or of the tutorial's map; null in other modes.</summary>
    int? StoryStageId { get; }

    /// <summary>Speed factor of the simulation: 1 is normal, 0 pauses the battle.</summary>
    FixedPoint LogicSpeed { get; }

    /// <summary>Created on first access.</summary>
    PlaceTileRenderer PlaceTileRenderer { get; }

    FloatingTextLabel FloatingTextLabel { get; }

    /// <summary>Removes the tiles if <see cref="PlaceTileRenderer"/> was already created.</summary>
    void ClearPlaceTiles();

    void ExecutePlayerCommand(PlayerCommand playerCommand, bool localOnly);

    void ExecutePlayerCommandIfAllowed(PlayerCommand playerCommand);

    void SendAddReplayStep(ControlEvent controlEvent);

    void InitializePeacefulUnitsMode();

    void CreateBuildModeUnits();

    void DestroyBuildModeUnits();

    void EnqueueBuildingUnits(MapElement mapElem, Card? card);

    void RemoveFromBuildModeUnitQueue(MapElement mapElem);

    void ReplaceInBuildModeUnitQueue(MapElement oldElem, MapElement? newElem);
}
