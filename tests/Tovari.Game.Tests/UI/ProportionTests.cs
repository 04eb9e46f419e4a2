namespace Tovari;

public sealed class ProportionTests : UITest
{
    [Fact]
    public void No_picture_of_a_screen_is_squashed()
    {
        var squashed = new List<string>();
        foreach (var template in GetTemplatePaths())
        {
            var screen = Resources2.LoadAndInstantiatePrefab(template)!;
            squashed.AddRange(screen.GetComponentsInChildren<SpriteWidget>(includeInactive: true).Where(IsSquashed).Select(widget => $"{template}: {widget.SpriteName}"));
            Scene.Destroy(screen);
            Step(0.01f);
        }
        ErrorList.AssertEmpty(squashed);
    }

    /// <summary>
    /// Returns whether the widget changes the aspect ratio of its sprite by more than 10 %. Ignores tiled and partly filled sprites,
    /// those with borders, and the glow "light".
    /// </summary>
    private static bool IsSquashed(SpriteWidget widget)
        => widget is { Sprite: { Border: { X: 0, Y: 0, Z: 0, W: 0 } } sprite, Mode: null, SpriteName: not "light" }
            && widget.Size.X / widget.Size.Y / (sprite.Size.X / sprite.Size.Y) is < 0.9f or > 1.1f;
}
