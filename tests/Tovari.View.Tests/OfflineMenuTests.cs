/*
 * Explores the menus breadth-first from the home screen and collects faults instead of stopping at
 * the first one. A menu is identified by the button names that lead to it. Before each press,
 * OpenMenu rebuilds the screen and repeats that path, because the previous press may have led
 * anywhere. New menus join the queue until the depth limit is reached, and the collected faults
 * are asserted at the end.
 */
using System.Numerics;

namespace Tovari;

/// <summary>
/// Tests the buttons of menus without a server: available ones come first, and unavailable ones look disabled and give the reason when they
/// are tapped.
/// </summary>
[Collection("Shared state")]
public sealed class OfflineMenuTests : SessionTest
{
    /// <summary>
    /// The longest path of presses after the menu button. Paths of up to two names are queued, and
    /// the buttons found there are the third press.
    /// </summary>
    private const int MAX_MENU_DEPTH = 3;

    /// <summary>Buttons that start an action or go back instead of opening a menu. They are skipped.</summary>
    private static readonly string[] SkippedButtons = ["BackButton", "CloseButton", "Start_Button", "OkButton"];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(5)]
    public void Menus_list_available_buttons_first_and_disabled_buttons_give_a_reason(int castle)
    {
        WaitUntil(static () => !Loader.IsLoading);
        var field = Player.Instance!.Field;
        // The parameter counts from 1, but the level passed here counts from 0.
        field.OverwriteMapElement(field.Castle!, castle - 1, field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        // The queue starts with an empty path, which stands for the main menu itself.
        var (faults, seen, pendingMenus) = (new List<string>(), new HashSet<string>(), new Queue<string[]>([[]]));
        while (pendingMenus.TryDequeue(out var buttonNames))
        {
            OpenMenu(buttonNames);
            faults.AddRange(FindWronglyOrderedButtons(TopView));
            // The names are copied before the loop, since reopening the menu replaces the buttons.
            // Duplicates are dropped because Find looks up a button by name alone.
            foreach (var name in GetMenuButtons(TopView).Select(static button => button.SceneObject.Name).Distinct().ToList())
            {
                OpenMenu(buttonNames);
                var button = Find(name);
                // Read before the press, which may change or close the view.
                var isEnabled = button.IsEnabled;
                Press(button);
                var (path, showsReason) = (string.Join('/', buttonNames.Append(name)), GUIView.CreatedViews.OfType<NotificationLabelUIView>().Any());
                // A disabled button counts as a fault only if it is set to report taps at all.
                if (!isEnabled && !showsReason && button.CallDisableButtonEvent)
                    faults.Add(path + " is disabled, but gives no reason");
                if (isEnabled && (showsReason || RequiresServer(TopView)))
                    faults.Add(path + " looks enabled, but is unavailable");
                // The set comes last in the condition, so it records only menus that qualify for
                // the search. Add returns false for a known menu, which keeps menus that open each
                // other from being explored again.
                if (isEnabled && buttonNames.Length < MAX_MENU_DEPTH - 1 && TopView is GUIStackableView && seen.Add(Describe(TopView)))
                    pendingMenus.Enqueue([.. buttonNames, name]);
            }
        }
        ErrorList.AssertEmpty(faults);
        // Without this check, the test would also pass if the search broke off early and found
        // hardly any menus.
        Assert.True(seen.Count > 25, $"Only {seen.Count} menus were opened, but more than 25 are expected");
    }

    /// <summary>
    /// Includes the button names, so one view type with different contents counts as different
    /// menus.
    /// </summary>
    private static string Describe(GUIView view) => $"{view.GetType().Name} {string.Join(' ', GetMenuButtons(view).Select(static button => button.SceneObject.Name))}";

    /// <summary>
    /// Notices are skipped, because one that appears after a tap would otherwise hide the menu
    /// below it.
    /// </summary>
    private static GUIView TopView => GUIView.CreatedViews.Last(static view => view is not NotificationLabelUIView && view.Visible);

    private static IEnumerable<VKUIButtonComponent> GetMenuButtons(GUIView view)
        => view.RootObject!.GetComponentsInChildren<VKUIButtonComponent>().Where(static button => !SkippedButtons.Contains(button.SceneObject.Name));

    /// <summary>Returns whether the view says that it needs a server. Ignores the label RemainingTime, which belongs to a single button.</summary>
    private static bool RequiresServer(GUIView view) => view.RootObject!.GetComponentsInChildren<Label>()
        .Exists(static label => label.Text?.Contains(OnlineFeatures.OfflineMessage) == true && label.SceneObject.Name != "RemainingTime");

    private static IEnumerable<string> FindWronglyOrderedButtons(GUIView view)
    {
        foreach (var grid in view.RootObject!.GetComponentsInChildren<UISortedGrid>())
        {
            // Grid children without a button yield null, and OfType drops them.
            var buttons = grid.GetChildren().Select(static it => it.SceneObject.GetComponentInChildren<VKUIButtonComponent>()).OfType<VKUIButtonComponent>();
            // Skips the leading enabled buttons, then looks for another enabled one. Enabled,
            // disabled, enabled is a fault; enabled, enabled, disabled is not.
            if (buttons.SkipWhile(static button => button.IsEnabled).Any(static button => button.IsEnabled))
                yield return $"{grid.SceneObject.Name} has a disabled button before an enabled one: {Describe(view)}";
        }
        // Local positions can be compared only under the same parent, hence the groups.
        foreach (var group in GetMenuButtons(view).GroupBy(static button => button.Transform.Parent))
        {
            foreach (var disabledButton in group.Where(static button => !button.IsEnabled))
            {
                var position = disabledButton.Transform.LocalPosition;
                if (group.FirstOrDefault(button => button.IsEnabled && IsBefore(position, button.Transform.LocalPosition)) is { } enabledButton)
                    yield return $"{view.GetType().Name} has the disabled {disabledButton.SceneObject.Name} before {enabledButton.SceneObject.Name}";
            }
        }

        // Before means not further right and not lower, as Y grows upwards. (0, 100) is before
        // (50, 0), but (0, 0) is not before (50, 100).
        static bool IsBefore(Vector3 a, Vector3 b) => a.X <= b.X && a.Y >= b.Y;
    }

    /// <summary>Opens the menu of the home screen, and clicks the buttons with these names one after another to reach a submenu.</summary>
    private void OpenMenu(string[] buttonNames)
    {
        GUIView.CloseAll(true);
        // The last press may have left the field. Views can open while it loads again, so they are
        // closed a second time afterwards.
        if (!session.IsCreatedField)
            WaitUntil(() => session.IsCreatedField && !Loader.IsLoading);
        GUIView.CloseAll(true);
        BuildMainUIAction.CreateUI(null, GameMode.BUILD);
        Step(0.1f);
        Press(Find("MenuButton"));
        foreach (var name in buttonNames)
            Press(Find(name));
    }

    /// <summary>
    /// Searches only the topmost view. An unknown name ends the test with an exception.
    /// </summary>
    private static VKUIButtonComponent Find(string name) => TopView.RootObject!.FindInChildren(name)!.GetComponent<VKUIButtonComponent>()!;

    private void Press(VKUIButtonComponent button)
    {
        // Disabled buttons are clicked too, as this is how they are made to show their reason.
        button.Click();
        Step(0.2f);
        // If the button opens a story scene, skips it.
        WaitUntil(static () =>
        {
            var scene = GUIViewNGUI.GetFirstView<StoryUtageUIView>();
            scene?.ScenarioPlayer.Skip();
            return scene == null && !Loader.IsLoading;
        });
        Step(0.2f);
    }
}
