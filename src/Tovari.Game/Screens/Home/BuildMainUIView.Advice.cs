using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The advice at the bottom of the screen. It is hidden while the buttons for a selected object are open. If the player closes it, it stays closed
/// until he opens it again or the home screen is created again.
/// </summary>
public partial class BuildMainUIView
{
    public const string NAVIGATION_NAME = "Navigation";
    public const string NAVIGATION_TOGGLE_NAME = "NavigationToggleButton";
    public const string NAVIGATION_CONTENTS_NAME = "NavigationContents";
    public const string NAVIGATION_MESSAGE_NAME = "NavigationMessage";
    public const string NAVIGATION_DEST_BUTTON_NAME = "NavigationDestinationButton";

    private const float AdviceRightMargin = 8;

    private static readonly ResourceType[] ObservedResourceTypes = [ResourceType.Gold, ResourceType.Wheat, ResourceType.Milk, ResourceType.Builders];

    private readonly Dictionary<ResourceType, int> previousAmounts = [];
    private bool isOpenedNavigationContents;
    private bool isAdviceUpdateScheduled;

    /// <summary>The current advice.</summary>
    public NaviSystem.Element? CurrentNaviCache { get; private set; }

    /// <summary>Requests and shows the current advice. Does nothing while a request is pending, because its result will be shown.</summary>
    public void OpenNavigationContents()
    {
        // Also called while the scene is unloaded, when the session may no longer exist.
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
        // Otherwise, a pending request would prevent the new one.
        NaviSystem.Instance.CencelGetNavigation();
        OpenNavigationContents();
    }

    /// <summary>Observes the player's resources, because the advice can change when he receives more of them.</summary>
    private void ObserveResources()
    {
        foreach (var type in ObservedResourceTypes)
        {
            var resource = player.Resources.GetResourceByType(type)!;
            previousAmounts[type] = resource.Amount;
            resource.AddValueChangeObserver(OnAmountChanged);
        }
    }

    private void StopObservingResources()
    {
        foreach (var type in ObservedResourceTypes)
            player.Resources.GetResourceByType(type)!.RemoveValueChangeObserver(OnAmountChanged);
    }

    private void OnAmountChanged(BaseResource resource)
    {
        var hasGrown = resource.Amount > previousAmounts[resource.Type];
        previousAmounts[resource.Type] = resource.Amount;
        if (!hasGrown || isAdviceUpdateScheduled || GameEnvironment.GetGameLogicComponent() is not { } session)
            return;
        isAdviceUpdateScheduled = true;
        // Delayed, because the action that brought the resources isn't complete yet.
        session.StartCoroutine(session.DelayAction(() =>
        {
            isAdviceUpdateScheduled = false;
            if (isOpenedNavigationContents && player.Field.Castle != null && !NaviSystem.Instance.IsWaitingCallback)
                ShowAdvice(NaviSystem.Instance.UpdateCurrent(player, session));
        }));
    }

    private void ShowAdvice(NaviSystem.Element advice)
    {
        if (isBuildingButtonsVisibleCounter > 0 || !RootObject.Exists())
            return;
        CurrentNaviCache = advice;
        SetNavigation(isOpened: true);
        UpdateProperties(
        [
            Text(NAVIGATION_MESSAGE_NAME, advice.GetMessage(player)),
            Visible(NAVIGATION_DEST_BUTTON_NAME, advice.HasAction()),
        ]);
        UpdateMessageWidth(advice.HasAction());
    }

    /// <summary>Extends the message to the left edge of the button or, if the button is hidden, to where its right edge would be.</summary>
    private void UpdateMessageWidth(bool hasButton)
    {
        var message = RootObject!.GetComponentInNamedChild<Label>(NAVIGATION_MESSAGE_NAME, includeInactive: true)!;
        var button = RootObject!.GetComponentInNamedChild<Widget>(NAVIGATION_DEST_BUTTON_NAME, includeInactive: true)!;
        var rightEdge = button.Transform.LocalPosition.X + (hasButton ? -button.Width : button.Width) / 2;
        message.Width = rightEdge - AdviceRightMargin - message.Transform.LocalPosition.X;
    }

    private void CloseNavigationContents() => SetNavigation(isOpened: false);

    /// <summary>Shows the button that opens and closes the advice, and the advice itself if <paramref name="isOpened"/> is true.</summary>
    private void SetNavigation(bool isOpened)
    {
        isOpenedNavigationContents = isOpened;
        SetVisible(NAVIGATION_NAME, true);
        SetVisible(NAVIGATION_CONTENTS_NAME, isOpened);
        if (RootObject!.GetComponentInNamedChild<VKUIButtonComponent>(NAVIGATION_TOGGLE_NAME, includeInactive: true) is { } button)
            button.touchSE = isOpened ? SEClips.Cancel : SEClips.Touch;
    }
}
