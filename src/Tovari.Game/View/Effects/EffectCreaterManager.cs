namespace Tovari;

/// <summary>Makes the effects of a field. Null while there are none.</summary>
public partial class EffectCreaterManager
{
    public static EffectCreaterManager? Instance => null;

    public BuildingEffectCreater BuildingEffectCreater => throw new NotImplementedException();

    public UnitEffectCreater UnitEffectCreater => throw new NotImplementedException();

    public void Initialize() => throw new NotImplementedException();

    public void Reset() => throw new NotImplementedException();
}

/// <summary>The effects that a view was registered with.</summary>
public partial class EffectActionState;

public partial class BuildingEffectCreater
{
    public void CreateBuildingEffect(MapElementComponent view) => throw new NotImplementedException();

    public void CreateBuildingBuildEffect(MapElementComponent view) => throw new NotImplementedException();

    public void CreateFinishBuildingEffect(MapElementComponent view) => throw new NotImplementedException();

    public EffectActionState RegisterBattleEffect(MapElementComponent view) => throw new NotImplementedException();

    public void Unregister(EffectActionState? state) => throw new NotImplementedException();

    public void CreateGetPowerBallEffect(FieldElementComponent view) => throw new NotImplementedException();

    public void CreateCollectGemsFromObstacle(ObstacleComponent view) => throw new NotImplementedException();
}

public partial class UnitEffectCreater
{
    public EffectActionState RegisterUnitEffect(Unit unit, UnitComponent view) => throw new NotImplementedException();

    public void Unregister(EffectActionState? state) => throw new NotImplementedException();
}
