namespace Tovari.Engine;

/// <summary>A member of a component or record, and the value to set.</summary>
internal readonly record struct MemberValue(MemberAccess Member, TemplateValue Value)
{
    public void Apply(object owner, EngineObject[] createdObjects) => Member.Set(owner, Value.Make(createdObjects));
}
