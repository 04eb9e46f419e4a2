namespace Tovari;

/// <summary>Queries the kinds of materials that free battles offer, with the castle levels that unlock them.</summary>
[WireType]
public class GetEvolutionMaterialTypesCommand : ServiceFunctionCommand<SelectEvolutionMaterialTypes, BattleService>
{
    public override SelectEvolutionMaterialTypes Execute(BattleService service) => service.GetEvolutionMaterialTypes();
}

/// <summary>Queries whether the player may currently fight for a kind of material.</summary>
[WireType]
public class GetEvolutionMaterialStatusCommand(EvolutionMaterialKind evolutionMaterialKind)
    : ServiceFunctionCommand<SelectEvolutionMaterialStatus, BattleService>
{
    public EvolutionMaterialKind EvolutionMaterialKind { get; set; } = evolutionMaterialKind;

    public override SelectEvolutionMaterialStatus Execute(BattleService service) => service.CheckEvolutionMaterialStatus(EvolutionMaterialKind);
}

[WireType]
public class SelectEvolutionMaterialStatus
{
    public ErrorType Error { get; set; }

    public enum ErrorType
    {
        NONE,
        NEED_MORE_CASTLE_LEVEL,
        ERROR,
    }
}

[WireType]
public class SelectEvolutionMaterialTypes
{
    /// <summary>In display order.</summary>
    public List<SelectEvolutionMaterialTypeStatus> Results { get; set; } = [];

    /// <summary>Time until which the response is valid.</summary>
    public DateTime UpdateTime { get; set; }

    public ErrorType Error { get; set; }

    /// <summary>Returns whether free battles offer this kind of material at a castle level, counted from 0.</summary>
    public bool IsReleased(EvolutionMaterialKind kind, int castleLevel) => Results.Find(status => status.Kind == kind)?.ReleaseCastleLevel <= castleLevel;

    public enum ErrorType
    {
        NONE,
        EMPTY_LIST,
        MAINTENANCE,
    }
}

[WireType]
public class SelectEvolutionMaterialTypeStatus
{
    public EvolutionMaterialKind Kind { get; set; }

    /// <summary>Bonus rate of this kind of material. Above 1, the UI shows the sprite <see cref="BonusSpriteName"/>.</summary>
    public float Rate { get; set; }

    /// <summary>Castle level that unlocks the material, counted from 0.</summary>
    public int ReleaseCastleLevel { get; set; }

    public string BonusSpriteName { get; set; } = "";
}
