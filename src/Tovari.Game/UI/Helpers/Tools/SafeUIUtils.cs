using Tovari.Engine;

namespace Tovari;

/// <summary>Changes widgets and rows of buttons if they exist, and loads templates for the aspect ratio of the screen.</summary>
public static class SafeUIUtils
{
    public static void SetUIWidgetColor(SceneObject sceneObject, string widgetName, Color color)
    {
        if (Find<Widget>(sceneObject, widgetName, false, "set color to widget") is { } widget)
            widget.Color = color;
    }

    public static void SetUIWidgetAlpha(SceneObject sceneObject, string spriteElementName, float alpha)
    {
        if (Find<Widget>(sceneObject, spriteElementName, true, "set alpha to sprite") is { } widget)
            widget.Alpha = alpha;
    }

    public static void SetTextLabel(SceneObject sceneObject, string labelName, string? text)
    {
        if (Find<Label>(sceneObject, labelName, false, "set text to label") is { } label)
            label.Text = text;
    }

    /// <summary>Sets the picture of a sprite, or hides the sprite if the name is empty.</summary>
    public static void SetSpriteImage(SceneObject sceneObject, string spriteElementName, string? image)
    {
        if (Find<SpriteWidget>(sceneObject, spriteElementName, true, "set image to sprite") is not { } sprite)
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
        if (IsOpen(row))
            row!.ShowExceptLabel();
    }

    public static void SafeHide(GUIGroupButtonView? row)
    {
        if (IsOpen(row))
            row!.HideExceptLabel();
    }

    public static void SafeClose(GUIGroupButtonView? row)
    {
        if (IsOpen(row))
            row!.Close();
    }

    private static bool IsOpen(GUIGroupButtonView? row) => row is { IsCreated: true } && row.RootObject.Exists();

    private static T? Find<T>(SceneObject sceneObject, string name, bool includeInactive, string action) where T : Component
    {
        var found = sceneObject.GetComponentInNamedChild<T>(name, includeInactive);
        if (found == null)
            LogService.LogWarning($"Tried to {action} {name} but it doesn't exist");
        return found;
    }
}
