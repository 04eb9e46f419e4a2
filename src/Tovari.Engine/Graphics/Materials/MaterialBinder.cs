/*
 * Turns a material file into a factory in two steps. Bind checks the element and its shader, then
 * converts the other attributes to template values; the function it returns makes a new Material
 * from them on each call. A wrong element or shader throws at once, while mistakes in attributes
 * are collected and thrown together. The returned function keeps the binder alive, because the
 * values are stored there.
 */
namespace Tovari.Engine;

/// <summary>Reads a material file: one element with the name of a shader, values for the shader's properties, and optionally "additive".</summary>
internal sealed class MaterialBinder : ValueBinder
{
    private readonly List<(string Property, TemplateValue Value)> values = [];
    private bool additive;

    /// <summary>
    /// Checks a file and returns a function that creates the material and gives it a name. Textures are only loaded by that function.
    /// </summary>
    public static Func<string, Material> Bind(SourceElement source, IAssetCatalog? assets = null)
    {
        if (source.Name != "Material" || source.Children.Count > 0)
            throw new ContentException(source.Place, "MAT01", "A material file must contain one element: <Material shader=\"its name\" _MainTex=\"a picture\"/>");
        var name = source.FindAttribute("shader");
        if (name == null || Shader.Find(name.Value) is not { } shader)
        {
            // Reached for a missing attribute as well as an unknown name; without the attribute,
            // the error points at the element instead.
            var text = name == null ? "A material needs a shader" : $"There is no shader {name.Value}";
            throw new ContentException(name?.Place ?? source.Place, "MAT02", $"{text}. Available are \"{string.Join("\", \"", Shader.Names)}\"");
        }
        var binder = new MaterialBinder { Assets = assets };
        // The shader attribute is left out, because BindValue would look it up as a property of
        // the shader.
        foreach (var attribute in source.Attributes.Where(a => a != name))
            binder.BindValue(shader, attribute);
        if (binder.Mistakes.Count > 0)
            throw new ContentException(binder.Mistakes);
        return title => binder.Make(title, shader);
    }

    private void BindValue(Shader shader, SourceAttribute attribute)
    {
        // Tested before the shader's properties, so a property with this name can't be set from a
        // file.
        if (attribute.Name == "additive")
            additive = Read(attribute, false);
        else if (!shader.Properties.TryGetValue(attribute.Name, out var type))
            ReportMistake(attribute.Place, "MAT03", $"{shader.Name} has no property {attribute.Name}. Available are {string.Join(", ", shader.Properties.Keys)}, and additive.");
        else if (BindText(type, attribute.Value, attribute.Place) is { } value)
            values.Add((attribute.Name, value));
    }

    private Material Make(string name, Shader shader)
    {
        var material = new Material(shader) { Name = name, Additive = additive };
        foreach (var (property, value) in values)
        {
            // Chosen by the type of the made value, not by the declared property type. A null or a
            // value of another type matches no case and leaves the property unset.
            switch (value.Make([]))
            {
                case Texture texture:
                    material.SetTexture(property, texture);
                    break;
                case Color color:
                    material.SetColor(property, color);
                    break;
                case float number:
                    material.SetFloat(property, number);
                    break;
            }
        }
        return material;
    }
}
