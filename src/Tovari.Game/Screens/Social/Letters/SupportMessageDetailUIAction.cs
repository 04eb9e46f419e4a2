using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the complete text of a letter and the items in it.</summary>
public class SupportMessageDetailUIAction : GUISharedViewAction<SupportMessageDetailUIView>
{
    private readonly SupportMessage supportMessage;
    private readonly SupportMessageScrollItemComponent component;

    public SupportMessageDetailUIAction(SupportMessage supportMessage, SupportMessageScrollItemComponent component)
    {
        (this.supportMessage, this.component) = (supportMessage, component);
        (View.SupportMessage, View.WindowTitle) = (supportMessage, UIUtils.ToPlainText(supportMessage.Title));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        if (supportMessage.HasItemSet())
            View.UpdateProperty(new GUIControllerInfo
            {
                Name = "ReceiveButton", Enabled = supportMessage.CanCollectGift, ClickEvent = _ => component.ReceiveSupportItem(null),
            });
    }
}

public class SupportMessageDetailUIView : GUISinglePopupView
{
    public SupportMessageDetailUIView() => TemplatePathList.Add(GUITemplatePaths.SUPPORT_MESSAGE_DETAIL);

    public SupportMessage? SupportMessage { get; set; }

    public string CreateMessage()
        => SupportMessage!.HasItemSet() ? $"{SupportMessage.Message}\n{UIUtils.GetDescription(SupportMessage.ItemSet!, false)}" : SupportMessage.Message ?? "";

    protected override void OnCreated()
    {
        base.OnCreated();
        var hasItems = SupportMessage!.HasItemSet();
        UpdateProperties([
            PlainText("MainLabel", CreateMessage()),
            Visible("OkButton", !hasItems),
            Visible("ReceiveButton", hasItems),
        ]);
        if (hasItems)
            UpdateResourceIcon();
    }

    /// <summary>Shows the icon of the first resource that is left in the letter on the button. Without an icon, the button has only a text.</summary>
    private void UpdateResourceIcon()
    {
        var next = SupportMessage!.ItemSet!.Resources.Find(static content => content.Amount.CurrentAmount > 0);
        var icon = next?.Data is ItemSet.ResourceData resource ? UIUtils.ResourceTypeToSpriteName(resource.Type) : "";
        UpdateProperties([
            Picture("ItemSprite", icon, icon.Length > 0),
            Visible("ButtonLabel", icon.Length == 0),
        ]);
    }
}
