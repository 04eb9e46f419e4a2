namespace Tovari.Engine;

/// <summary>A shader with values for its properties, shared by all that are drawn with it.</summary>
public sealed class Material(Shader shader) : EngineObject
{
    /// <summary>An unknown shader name is remarked on once and draws as a plain sprite.</summary>
    public Material(string shaderName) : this(Shader.FindOrPlain(shaderName))
    {
    }

    /// <summary>For sprites without a material of their own: picture times colour.</summary>
    public static Material Plain { get; } = new(Shader.Plain);

    /// <summary>The same for areas without a picture. Where the processor draws, looking one up takes most of the time.</summary>
    internal static Material Flat { get; } = new(Shader.Flat);

    public override string Name { get; set; } = shader.Name;

    public Shader Shader { get; set; } = shader;

    /// <summary>Brightens what lies behind instead of covering it: fire, light, sparks.</summary>
    public bool Additive { get; set; }

    public MaterialValues Values { get; } = new();

    /// <summary>A copy with another shader and the same values.</summary>
    public Material With(string shaderName)
    {
        var copy = new Material(shaderName) { Additive = Additive };
        copy.Values.Add(Values);
        return copy;
    }

    public Texture? MainTexture
    {
        get => Values.GetTexture("_MainTex");
        set => Values.SetTexture("_MainTex", value);
    }

    public void SetTexture(string name, Texture? value) => Values.SetTexture(name, value);

    public void SetFloat(string name, float value) => Values.SetFloat(name, value);

    public void SetColor(string name, Color value) => Values.SetColor(name, value);
}
