namespace Tovari;

/// <summary>Finds a player by his id.</summary>
public class SearchIdUIAction : GUISharedViewAction<SearchIdUIView>
{
    public SearchIdUIAction() => OnClick("OKButton", Search);

    private void Search()
    {
        if (UserIdUtils.TryGetRealUserId(View.GetInputText("InputLabel").Trim(), out var userId))
            UserPopupMenuUIAction.Open(userId, UIStrings.Get("FRIEND_SEARCH_POPUP"), View.RootObject, null);
        else
            MessageBoxUIAction.CreatePopup(UserPopupMenuUIAction.NotFoundTitle, "12桁のIDを入力してください。");
    }
}

public class SearchIdUIView : GUISinglePopupView
{
    public SearchIdUIView()
    {
        WindowTitle = "盟友検索";
        // The window stays open, so that the player can correct a mistyped id.
        CancelAutoClose = true;
        TemplatePathList.Add(GUITemplatePaths.INPUT_USER_ID_POPUP);
        Properties.Add(Text("MyIdLabel", UIUtils.GetDisplayUserId(Player.Id)));
    }
}
