/*
 * Decides, element by element, what on the field may be affected, by evaluating a tree of
 * conditions. SkillTargetFinder holds the root and hands it each candidate; the And and Or nodes
 * pass the candidate on to their children, while the other conditions test one property or the
 * class. Conditions store settings but no results, so the same tree can be evaluated again for
 * other candidates. The converter at the end lets the class condition, which holds a Type, be
 * written to JSON as a plain name.
 */
using Newtonsoft.Json;

namespace Tovari;

/// <summary>Selects the elements that a skill or a headquarters ability may affect. Without a condition, it selects none.</summary>
[WireType]
public class SkillTargetFinder(SkillTargetFinderCondition? condition)
{
    public SkillTargetFinderCondition? Condition = condition;

    /// <summary>
    /// Without a condition the call yields null, and the comparison with true turns that into
    /// false.
    /// </summary>
    public bool IsTarget(FieldElement elem) => Condition?.IsEquals(elem) == true;

    /// <summary>Filters the candidates lazily and in their order.</summary>
    public IEnumerable<T> Calculate<T>(IEnumerable<T> candidates) where T : FieldElement => candidates.Where(IsTarget);
}

public interface SkillTargetFinderCondition
{
    bool IsEquals(FieldElement elem);
}

[WireType]
public class SkillTargetFinderConditionAll : SkillTargetFinderCondition
{
    public bool IsEquals(FieldElement elem) => true;
}

[WireType]
public class SkillTargetFinderConditionAnd : SkillTargetFinderCondition
{
    public List<SkillTargetFinderCondition> Conditions = [];

    /// <summary>
    /// Stops at the first child that rejects the element. With an empty list the result is true, so
    /// an And without children accepts every element.
    /// </summary>
    public bool IsEquals(FieldElement elem) => Conditions.TrueForAll(condition => condition.IsEquals(elem));
}

[WireType]
public class SkillTargetFinderConditionOr : SkillTargetFinderCondition
{
    public List<SkillTargetFinderCondition> Conditions = [];

    /// <summary>
    /// Stops at the first child that accepts the element. With an empty list the result is false,
    /// the opposite of an And without children.
    /// </summary>
    public bool IsEquals(FieldElement elem) => Conditions.Exists(condition => condition.IsEquals(elem));
}

[WireType]
public class SkillTargetFinderConditionBattleSide(BattleSide battleSide) : SkillTargetFinderCondition
{
    public BattleSide BattleSide = battleSide;

    /// <summary>
    /// Anything that isn't a Unit fails the pattern and is rejected, whichever side is configured.
    /// </summary>
    public bool IsEquals(FieldElement elem) => elem is Unit unit && unit.BattleSide == BattleSide;
}

[WireType]
public class SkillTargetFinderConditionBranch(CardBranch branch) : SkillTargetFinderCondition
{
    public CardBranch Branch = branch;

    public bool IsEquals(FieldElement elem) => elem is Unit unit && unit.Card.Type.Branch == Branch;
}

[WireType]
public class SkillTargetFinderConditionChara(int charaId) : SkillTargetFinderCondition
{
    public int CharaId = charaId;

    public bool IsEquals(FieldElement elem) => elem is Unit unit && unit.Card.Type.CharaId == CharaId;
}

[WireType]
public class SkillTargetFinderConditionInfluence(CardInfluence influence) : SkillTargetFinderCondition
{
    public CardInfluence Influence = influence;

    public bool IsEquals(FieldElement elem) => elem is Unit unit && unit.Card.Type.Influence == Influence;
}

[WireType]
public class SkillTargetFinderConditionBuildingType(VKBuildingType buildingType) : SkillTargetFinderCondition
{
    public VKBuildingType BuildingType = buildingType;

    public bool IsEquals(FieldElement elem) => elem is MapElement element && element.BuildingType == BuildingType;
}

/// <summary>Accepts elements of a class and of classes derived from it.</summary>
[WireType]
public class SkillTargetFinderConditionClass(Type type) : SkillTargetFinderCondition
{
    /// <summary>
    /// Replaces Json.NET's default form of a Type, an assembly-qualified name.
    /// </summary>
    [JsonConverter(typeof(FieldElementClassConverter))]
    public Type Type = type;

    public bool IsEquals(FieldElement elem) => Type.IsInstanceOfType(elem);
}

/// <summary>Serializes a class of field elements as its name. Throws when it reads an unknown name.</summary>
public class FieldElementClassConverter : JsonConverter<Type>
{
    /// <summary>
    /// Stored data contains the bare class name, so renaming a class makes data written earlier
    /// unreadable.
    /// </summary>
    public override void WriteJson(JsonWriter writer, Type? value, JsonSerializer serializer) => writer.WriteValue(value?.Name);

    public override Type ReadJson(JsonReader reader, Type objectType, Type? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        // Ignores the name of an assembly after a comma.
        var name = ((string?)reader.Value)?.Split(',')[0];
        // Only the assembly that defines FieldElement is searched, and the name must come without
        // a namespace. The check of the base class skips unrelated types with the same name. A
        // JSON null matches no type and ends in the exception, too.
        return Array.Find(typeof(FieldElement).Assembly.GetTypes(), type => type.Name == name && type.IsAssignableTo(typeof(FieldElement)))
            ?? throw new JsonSerializationException($"Unknown class of field elements: {name}");
    }
}
