using Tovari.Engine;

namespace Tovari;

/// <summary>The advice below the base. It makes room for the buttons of a building, and remembers whether the player wants it.</summary>
public partial class BuildMainUIView
{
    public const string NAVIGATION_NAME = "Navigation";
    public const string NAVIGATION_TOGGLE_NAME = "NavigationToggleButton";
    public const string NAVIGATION_CONTENTS_NAME = "NavigationContents";
    public const string NAVIGATION_MESSAGE_NAME = "NavigationMessage";
    public const string NAVIGATION_DEST_BUTTON_NAME = "NavigationDestinationButton";

    private bool isOpenedNavigationContents;

    /// <summary>The advice that shows.</summary>
    public NaviSystem.Element? CurrentNaviCache { get; private set; }

    /// <summary>While an answer is still on its way, that one will show.</summary>
    public void OpenNavigationContents()
    {
        // When the program ends, a building that is being placed closes its buttons after the session is gone.
        if (GameEnvironment.GetGameLogicComponent() is { } session)
            NaviSystem.Instance.GetNavigation(player, session, ShowAdvice);
    }

    public void ToggleNaviMessage()
    {
        if (isOpenedNavigationContents)
        {
            CloseNavigationContents();
            return;
        }
        // The server may have failed to answer the last time, and nobody would ask again.
        NaviSystem.Instance.CencelGetNavigation();
        OpenNavigationContents();
    }

    private void ShowAdvice(NaviSystem.Element advice)
    {
        if (isBuildingButtonsVisibleCounter > 0 || !RootObject.Exists())
            return;
        CurrentNaviCache = advice;
        SetNavigation(isOpened: true);
        UpdateProperties(
        [
            new GUIViewInfo { Name = NAVIGATION_MESSAGE_NAME, Text = advice.GetMessage(player) },
            new GUIViewInfo { Name = NAVIGATION_DEST_BUTTON_NAME, Visible = advice.HasAction() },
        ]);
    }

    private void CloseNavigationContents() => SetNavigation(isOpened: false);

    private void SetNavigation(bool isOpened)
    {
        isOpenedNavigationContents = isOpened;
        SetVisible(NAVIGATION_NAME, true);
        SetVisible(NAVIGATION_CONTENTS_NAME, isOpened);
        if (RootObject!.GetComponentInNamedChild<VKUIButtonComponent>(NAVIGATION_TOGGLE_NAME, includeInactive: true) is { } button)
            button.touchSE = isOpened ? SEClips.Cancel : SEClips.Touch;
    }
}
