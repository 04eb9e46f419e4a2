using Tovari.Engine;

namespace Tovari;

/// <summary>The menu for friends. It also shows the player's own id, by which others can find him.</summary>
[UIAction(UIActionType.FriendMenuUIAction, AllowedInNewsPages = true)]
public class FriendMenuUIAction : GUISharedViewAction<FriendMenuUIView>
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        GameLogicComponent.CacheServiceExecutor<FriendService>(null);
        View.UpdateProperties([
            CreateButton("FriendListButton", static () => new FriendsListUIAction()),
            CreateButton("SearchFriendsButton", static () => new SearchFriendsMenuUIAction()),
            CreateButton("TweetButton", TimeLineUIAction.CreateForOwnTimeline),
        ]);
    }

    private GUIControllerInfo CreateButton(string button, Func<GUIController> makeAction)
        => new() { Name = button, ClickEvent = _ => makeAction().Perform(View.RootObject) };
}

public class FriendMenuUIView : GUIGridMenuView
{
    public FriendMenuUIView()
    {
        WindowTitle = UIStrings.Get("FRIEND");
        TemplatePathList.Add(GUITemplatePaths.FRIEND_MENU);
    }
}

/// <summary>Shows the player's id in a text field, so that he can copy it. Reverts all changes of the text.</summary>
public class FriendMenuUIViewComponent : Component
{
    [TemplateField] private TextInput? uiInput;

    public void SetDisplayUserId() => uiInput!.Text = UIUtils.GetDisplayUserId(Player.Instance!.Id);

    protected override void OnStart()
    {
        uiInput ??= SceneObject.GetComponentInChildren<TextInput>()!;
        var id = UIUtils.GetDisplayUserId(Player.Instance!.Id);
        (uiInput.ClearsOnFocus, uiInput.MaxLength, uiInput.DefaultText) = (false, id.Length, id);
        SetDisplayUserId();
        uiInput.Changed += _ => SetDisplayUserId();
    }
}
