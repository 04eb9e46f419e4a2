namespace Tovari;

/// <summary>What the view of a field needs of the session that shows it.</summary>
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

    /// <summary>The stage of the story that is played here; null elsewhere.</summary>
    int? StoryStage { get; }

    /// <summary>0 while a battle stands still.</summary>
    FixedPoint LogicSpeed { get; }

    /// <summary>Made when it is first asked for.</summary>
    PlaceTileRenderer PlaceTileRenderer { get; }

    FloatingTextLabel FloatingTextLabel { get; }

    /// <summary>Makes no renderer for it: the session may be on its way out.</summary>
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
