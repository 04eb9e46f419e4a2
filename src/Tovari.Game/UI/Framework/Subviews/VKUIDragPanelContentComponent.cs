using Tovari.Engine;

namespace Tovari;

/// <summary>An item of a list or a page of a strip. A touch that scrolls the list doesn't click the item.</summary>
public class VKUIDragPanelContentComponent : VKUIElementComponentNGUI
{
    [TemplateField] public SpriteWidget? background;
    [TemplateField] public TextureWidget? texture;
    [TemplateField] private SpriteWidget? checkMark;
    [TemplateField] public SpriteWidget? sprite;

    /// <summary>Labels that screens fill by index. The template defines their order.</summary>
    [TemplateField] public Label[] labels = [];

    /// <summary>Objects that screens show or hide by index. The template defines their order.</summary>
    [TemplateField] public SceneObject[] objects = [];
    [TemplateField] public SEClips TouchSE = SEClips.Touch;

    private bool isChecked;

    public bool IsChecked
    {
        get => isChecked;
        set
        {
            isChecked = value;
            UpdateCheckMark();
        }
    }

    protected override bool IsNeedLog => false;

    protected override void OnStart()
    {
        base.OnStart();
        UpdateCheckMark();
    }

    /// <summary>Called when the item is clicked. Plays <see cref="TouchSE"/> if there is a handler for the click.</summary>
    protected override void CallClickEvent()
    {
        if (HasClickHandler)
            SoundManager.PlayCommonSE(TouchSE);
        base.CallClickEvent();
    }

    protected override void OnDragStart()
    {
        base.OnDragStart();
        CancelClick();
    }

    private void UpdateCheckMark()
    {
        if (checkMark.Exists())
            checkMark.SceneObject.SetActive(isChecked);
    }
}
