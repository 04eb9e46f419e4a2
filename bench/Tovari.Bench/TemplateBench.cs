/*
 * Builds the same window in three ways within one world: from a template parsed once, in plain
 * code, and from a template parsed anew each round. Each way returns the root object, which is
 * destroyed before the next round, outside the timed part. The template text and BuildByHand
 * describe the same tree, so a change to one must be made in the other as well.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari.Bench;

/// <summary>
/// Measures creating a window of 200 objects from its template. Compared with creating it in code, and with parsing the template each time.
/// </summary>
public sealed class TemplateBench : IBench
{
    /// <summary>With three objects per row, the window and its header, there are 200 objects.</summary>
    private const int RowCount = 66;

    /// <summary>
    /// Only holds values, so the times show the cost of creating objects and setting properties.
    /// Template attributes such as spriteName set these properties.
    /// </summary>
    public sealed class Picture : Component
    {
        public string SpriteName { get; set; } = "";
        public Vector2 Size { get; set; }
        public Color Color { get; set; }
    }

    /// <summary>
    /// Both stay null in the header, which has no pictures.
    /// </summary>
    public sealed class ListRow : Component
    {
        public Picture? Icon { get; set; }
        public Picture? Label { get; set; }
    }

    private static readonly string Text = $"""
        <Object name="Window">
          <ListRow name="Header"/>
          <repeat count="{RowCount}">
            <ListRow name="Row" icon="#Icon" label="#Label" pos="0,10">
              <Picture name="Icon" spriteName="gold" size="40,40" color="808080" pos="-50,0"/>
              <Picture name="Label" spriteName="text" size="90,20" color="ffffff" pos="20,0"/>
            </ListRow>
          </repeat>
        </Object>
        """;

    public void Run(TextWriter output)
    {
        using var world = new World();
        // Must come before parsing, so that ListRow and Picture are known as element names.
        TemplateTypes.Register(typeof(TemplateBench).Assembly);
        var template = Template.Parse(Text);

        var copied = Measure(() => Scene.Instantiate(template));
        var written = Measure(BuildByHand);
        var read = Measure(() => Scene.Instantiate(Template.Parse(Text)));
        output.WriteLine($"200 objects: {written:0.000} ms in code, {copied:0.000} ms from a template ({copied / written:0.0} times as long), {read:0.000} ms if the template is parsed first ({read / written:0.0} times as long)");
    }

    private static double Measure(Func<SceneObject> make)
    {
        // Shared by both lambdas: a round stores its window here, and the next one destroys it
        // first. It is still null ahead of the first round.
        SceneObject? made = null;
        return BenchTimer.MeasureBestMilliseconds(() => made = make(), before: () => Scene.DestroyNow(made));
    }

    private static SceneObject BuildByHand()
    {
        var window = new SceneObject("Window");
        new SceneObject("Header", window.Transform).AddComponent<ListRow>();
        for (var i = 0; i < RowCount; i++)
        {
            var row = new SceneObject("Row", window.Transform);
            row.Transform.LocalPosition = new Vector3(0, 10, 0);
            var parts = row.AddComponent<ListRow>();
            // A grey of 0.5 matches 808080 in the template up to rounding, as 128 / 255 is about
            // 0.502.
            parts.Icon = AddPicture(row, "Icon", "gold", new Vector2(40), new Color(0.5f, 0.5f, 0.5f), -50);
            parts.Label = AddPicture(row, "Label", "text", new Vector2(90, 20), Color.White, 20);
        }
        return window;
    }

    /// <summary>
    /// Returns the component so that the row can refer to it, as "#Icon" and "#Label" do in the
    /// template.
    /// </summary>
    private static Picture AddPicture(SceneObject row, string name, string sprite, Vector2 size, Color color, float x)
    {
        var it = new SceneObject(name, row.Transform);
        it.Transform.LocalPosition = new Vector3(x, 0, 0);
        return (Picture)it.AddComponent(new Picture { SpriteName = sprite, Size = size, Color = color });
    }
}
