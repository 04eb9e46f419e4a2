using Tovari.Engine;

namespace Tovari;

/// <summary>An item of a list or a page of a strip, with its position in <c>Index</c>. Scrolling the list doesn't click the item.</summary>
public class VKUIDragPanelContentComponent : VKUIElementComponentNGUI
{
    [TemplateField] public SpriteWidget? background;
    [TemplateField] public TextureWidget? texture;
    [TemplateField] private SpriteWidget? checkMark;
    [TemplateField] public SpriteWidget? sprite;

    /// <summary>The labels and objects that the screen fills, identified by their index.</summary>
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

    /// <summary>Plays the sound of a button if a click has an effect.</summary>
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
