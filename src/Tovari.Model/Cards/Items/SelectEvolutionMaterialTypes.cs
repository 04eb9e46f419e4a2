namespace Tovari;

/// <summary>Asks which materials free battles offer now.</summary>
[WireType]
public class GetEvolutionMaterialTypesCommand : ServiceFunctionCommand<SelectEvolutionMaterialTypes, BattleService>
{
    public override SelectEvolutionMaterialTypes Execute(BattleService service) => service.GetEvolutionMaterialTypes();
}

/// <summary>Asks whether the player may fight for a kind of material now.</summary>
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
    /// <summary>In the order in which they are shown.</summary>
    public List<SelectEvolutionMaterialTypeStatus> Results { get; set; } = [];

    /// <summary>The answer holds until then.</summary>
    public DateTime UpdateTime { get; set; }

    public ErrorType Error { get; set; }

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

    /// <summary>Above 1 there is more of it than usual.</summary>
    public float Rate { get; set; }

    /// <summary>Counted from 0.</summary>
    public int ReleaseCastleLevel { get; set; }

    public string BonusSpriteName { get; set; } = "";
}
