namespace Tovari.Engine;

/// <summary>Checks, while content is built, that a template has all objects, fields and methods that its animator files use.</summary>
internal sealed class AnimatorTargetValidator : ValueBinder
{
    /// <param name="findPlan">Returns the plan with this path; null if it doesn't exist or has mistakes itself, which are reported elsewhere.</param>
    public static void Check(Template template, Func<string, AnimatorDefinition?> findPlan, IAssetCatalog assets)
    {
        var validator = new AnimatorTargetValidator { Assets = assets };
        validator.CheckObject(template.Root, findPlan);
        if (validator.Mistakes.Count > 0)
            throw new ContentException(validator.Mistakes);
    }

    private void CheckObject(TemplateObject it, Func<string, AnimatorDefinition?> findPlan)
    {
        foreach (var field in it.Components.SelectMany(c => c.Fields))
        {
            if (field.Member.ValueType == typeof(AnimatorDefinition) && field.Value is TemplateValue.Asset asset && findPlan(asset.Path) is { } plan)
                CheckPlan(plan, it);
        }
        foreach (var child in it.Children)
            CheckObject(child, findPlan);
    }

    private void CheckPlan(AnimatorDefinition plan, TemplateObject root)
    {
        foreach (var clip in plan.Clips.Values)
        {
            foreach (var track in clip.Tracks)
            {
                if (track.Target.Split('/', StringSplitOptions.RemoveEmptyEntries).Aggregate((TemplateObject?)root, Find) is { } target)
                    // Reports a mistake if no component has the field, or if a key's value doesn't fit it.
                    track.Read(GetComponentTypes(target), this, out _);
                else
                    ReportMistake(track.Place, "ANM10", $"There is no object {track.Target} below {root.Name}");
            }
            foreach (var call in clip.Calls)
            {
                var method = GetComponentTypes(root).Select(call.FindMethod).FirstOrDefault(m => m != null);
                if (method == null || !call.CanPassValueTo(method))
                    ReportMistake(call.Place, "ANM12", $"No component of {root.Name} has a method {call.Method}({call.Value})");
            }
        }
    }

    /// <summary>Includes <see cref="Transform"/>: every object has one, but templates don't list it as a component.</summary>
    private static List<Type> GetComponentTypes(TemplateObject it) => [typeof(Transform), .. it.Components.Select(c => c.Type)];

    /// <summary>Searches in the same order as <see cref="SceneObject.FindInChildren"/>, which is used in the game.</summary>
    private static TemplateObject? Find(TemplateObject? at, string name)
        => at == null || at.Name == name ? at : at.Children.Select(c => Find(c, name)).FirstOrDefault(c => c != null);
}
