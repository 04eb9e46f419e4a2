namespace Tovari;

/// <summary>Asks which materials free battles offer now.</summary>
[WireType]
public class GetEvolutionMaterialTypesCommand : ServiceFunctionCommand<SelectEvolutionMaterialTypes, BattleService>
{
    public override SelectEvolutionMaterialTypes Execute(BattleService service) => service.GetEvolutionMaterialTypes();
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
