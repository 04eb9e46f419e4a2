namespace Tovari;

/// <summary>The player's attacks, and those on his town.</summary>
[UIAction(UIActionType.MessageMenuUIAction, OpenToPages = true)]
public class MessageMenuUIAction : GUISharedViewAction<GUIGridMenuView>
{
    public MessageMenuUIAction()
    {
        View.WindowTitle = UIStrings.Get("HISTORIES");
        View.TemplatePathList.Add(GUITemplatePaths.MESSAGE_MENU);
        OnClick("AttackRecordButton", static button => new AttackHistoryUIAction().Perform(button));
        // Only other players attack.
        Properties.Add(OnlineOnly.GetDoor("DefenceRecordButton", static button => new DefenceHistoryUIAction().Perform(button)));
    }
}
