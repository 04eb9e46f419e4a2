namespace Tovari.Engine;

/// <summary>A member, and how to create its value for each copy of the template.</summary>
internal readonly record struct TemplateField(MemberAccess Member, TemplateValue Value)
{
    public void Apply(object owner, EngineObject[] createdObjects) => Member.Set(owner, Value.Make(createdObjects));
}
