using Tovari.Engine;

namespace Tovari;

/// <summary>Changes widgets that are found by the names of their objects. If a widget doesn't exist, logs a warning.</summary>
public static class SafeUIUtils
{
    public static void SetUIWidgetColor(SceneObject it, string widgetName, Color color)
    {
        if (Find<Widget>(it, widgetName, false, "set color to widget") is { } widget)
            widget.Color = color;
    }

    public static void SetUIWidgetAlpha(SceneObject it, string spriteElementName, float alpha)
    {
        if (Find<Widget>(it, spriteElementName, true, "set alpha to sprite") is { } widget)
            widget.Alpha = alpha;
    }

    public static void SetTextLabel(SceneObject it, string labelName, string? text)
    {
        if (Find<Label>(it, labelName, false, "set text to label") is { } label)
            label.Text = text;
    }

    /// <summary>Sets the picture of a sprite, or hides the sprite if the name is empty.</summary>
    public static void SetSpriteImage(SceneObject it, string spriteElementName, string? image)
    {
        if (Find<SpriteWidget>(it, spriteElementName, true, "set image to sprite") is not { } sprite)
            return;
        sprite.SceneObject.SetActive(image != "");
        if (image != "")
            sprite.SpriteName = image;
    }

    /// <summary>Returns the variant of the template for the aspect ratio of the screen, or the template itself if there is none.</summary>
    public static Template LoadTemplateWithAspectRatio(string path) => GUIView.LoadTemplateByOption(path);

    public static SceneObject InstantiateWithAspectRatio(string path, Transform parent)
        => Resources2.Instantiate2(LoadTemplateWithAspectRatio(path), parent);

    public static void SafeShow(GUIGroupButtonView? row)
    {
        if (IsThere(row))
            row!.ShowExceptLabel();
    }

    public static void SafeHide(GUIGroupButtonView? row)
    {
        if (IsThere(row))
            row!.HideExceptLabel();
    }

    public static void SafeClose(GUIGroupButtonView? row)
    {
        if (IsThere(row))
            row!.Close();
    }

    private static bool IsThere(GUIGroupButtonView? row) => row is { IsCreated: true } && row.RootObject.Exists();

    private static T? Find<T>(SceneObject it, string name, bool includeInactive, string what) where T : Component
    {
        var found = it.GetComponentInNamedChild<T>(name, includeInactive);
        if (found == null)
            LogService.LogWarning($"Tried to {what} {name} but it doesn't exist");
        return found;
    }
}
