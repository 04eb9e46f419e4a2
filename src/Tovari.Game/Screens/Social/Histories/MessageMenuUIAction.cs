namespace Tovari;

/// <summary>The menu for the lists of attacks and defences.</summary>
[UIAction(UIActionType.MessageMenuUIAction, AllowedInNewsPages = true)]
public class MessageMenuUIAction : GUISharedViewAction<GUIGridMenuView>
{
    public MessageMenuUIAction()
    {
        View.WindowTitle = UIStrings.Get("HISTORIES");
        View.TemplatePathList.Add(GUITemplatePaths.MESSAGE_MENU);
        OnClick("AttackRecordButton", static button => new AttackHistoryUIAction().Perform(button));
        // Needs a server, because only other players attack the town.
        Properties.Add(OnlineFeatures.GetButton("DefenceRecordButton", static button => new DefenceHistoryUIAction().Perform(button)));
    }
}
