namespace Tovari;

/// <summary>Finds one player by the id that he has told.</summary>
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
        // A mistyped id stays to be mended.
        CancelAutoClose = true;
        TemplatePathList.Add(GUITemplatePaths.INPUT_USER_ID_POPUP);
        Properties.Add(Text("MyIdLabel", UIUtils.GetDisplayUserId(Player.Id)));
    }
}
