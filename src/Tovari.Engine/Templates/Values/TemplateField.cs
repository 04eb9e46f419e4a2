namespace Tovari.Engine;

/// <summary>A member and the recipe of its value.</summary>
internal readonly record struct TemplateField(MemberAccess Member, TemplateValue Value)
{
    public void Apply(object owner, EngineObject[] made) => Member.Set(owner, Value.Make(made));
}
