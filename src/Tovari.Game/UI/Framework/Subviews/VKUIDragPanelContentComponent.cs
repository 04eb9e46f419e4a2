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

    /// <summary>Brightens the background while the item is pressed. Created by the first press.</summary>
    private VKUIButtonColor? pressColor;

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

    protected override void OnPress(bool isDown)
    {
        base.OnPress(isDown);
        UpdatePressColor();
    }

    protected override void OnDragOut()
    {
        base.OnDragOut();
        UpdatePressColor();
    }

    protected override void OnDragStart()
    {
        base.OnDragStart();
        CancelClick();
        UpdatePressColor();
    }

    /// <summary>Shows whether lifting the finger now would click the item. If the item is also a button, the button does this.</summary>
    private void UpdatePressColor()
    {
        if (!pressColor.Exists())
        {
            if (!background.Exists() || !HasClickHandler || SceneObject.GetComponent<VKUIButtonComponent>() != null)
                return;
            pressColor = SceneObject.AddComponent<VKUIButtonColor>();
            Widget[] contents = [.. SceneObject.GetComponentsInChildren<Widget>().Where(widget => widget != background)];
            pressColor.InitTweenTargets(SceneObject, exceptWidgets: contents, destroyTweenColor: false);
        }
        pressColor.SetState(IsClickPending ? VKUIButtonColor.State.Pressed : VKUIButtonColor.State.Normal, instant: false);
    }

    private void UpdateCheckMark()
    {
        if (checkMark.Exists())
            checkMark.SceneObject.SetActive(isChecked);
    }
}
