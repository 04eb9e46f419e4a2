using Tovari.Engine;

namespace Tovari;

/// <summary>
/// An item of a list or a page of a strip. <c>Index</c> is its place there. A touch that pulls the list is no click on it.
/// </summary>
public class VKUIDragPanelContentComponent : VKUIElementComponentNGUI
{
    [TemplateField] public SpriteWidget? background;
    [TemplateField] public TextureWidget? texture;
    [TemplateField] private SpriteWidget? checkMark;
    [TemplateField] public SpriteWidget? sprite;

    /// <summary>The texts and parts that the screen fills, by their places here.</summary>
    [TemplateField] public Label[] labels = [];
    [TemplateField] public SceneObject[] objects = [];
    [TemplateField] public SEClips TouchSE = SEClips.Touch;

    private bool isChecked;

    public bool IsChecked
    {
        get => isChecked;
        set
        {
            isChecked = value;
            ShowCheckMark();
        }
    }

    protected override bool IsNeedLog => false;

    protected override void OnStart()
    {
        base.OnStart();
        ShowCheckMark();
    }

    /// <summary>What can be chosen sounds like a button.</summary>
    protected override void CallClickEvent()
    {
        if (HasClickHandler)
            SoundManager.PlayCommonSE(TouchSE);
        base.CallClickEvent();
    }

    protected override void OnDragStart()
    {
        base.OnDragStart();
        DisarmClick();
    }

    private void ShowCheckMark()
    {
        if (checkMark.Exists())
            checkMark.SceneObject.SetActive(isChecked);
    }
}
