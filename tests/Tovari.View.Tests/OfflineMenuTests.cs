using System.Numerics;

namespace Tovari;

/// <summary>
/// Tests the buttons of all menus without a server: available ones come first, and unavailable ones look disabled and give the reason when they
/// are tapped.
/// </summary>
[Collection("Clock")]
public sealed class OfflineMenuTests : SessionTest
{
    private const int MOST_STEPS = 3;

    /// <summary>Buttons that start an action or go back instead of opening a menu. They are skipped.</summary>
    private static readonly string[] NoDoors = ["BackButton", "CloseButton", "Start_Button", "OkButton"];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(5)]
    public void Menus_list_available_buttons_first_and_disabled_buttons_give_a_reason(int castle)
    {
        WaitUntil(static () => !Loader.IsLoading);
        var field = Player.Instance!.Field;
        field.OverwriteMapElement(field.Castle!, castle - 1, field.Castle!.MapPosition, BuildingState.Normal, TimeService.UtcNow);
        var (faults, seen, ways) = (new List<string>(), new HashSet<string>(), new Queue<string[]>([[]]));
        while (ways.TryDequeue(out var way))
        {
            Follow(way);
            faults.AddRange(FindWronglyOrderedDoors(Top));
            foreach (var name in Doors(Top).Select(static door => door.SceneObject.Name).Distinct().ToList())
            {
                Follow(way);
                var door = Find(name);
                var isOpen = door.IsEnabled;
                Press(door);
                var (path, refuses) = (string.Join('/', way.Append(name)), GUIView.CreatedViews.OfType<NotificationLabelUIView>().Any());
                if (!isOpen && !refuses && door.CallDisableButtonEvent)
                    faults.Add(path + " is disabled, but gives no reason");
                if (isOpen && (refuses || IsDeadEnd(Top)))
                    faults.Add(path + " looks enabled, but is unavailable");
                if (isOpen && way.Length < MOST_STEPS - 1 && Top is GUIStackableView && seen.Add(Describe(Top)))
                    ways.Enqueue([.. way, name]);
            }
        }
        Assert.Empty(faults);
        Assert.True(seen.Count > 25, "Too few menus were opened");
    }

    private static string Describe(GUIView view) => $"{view.GetType().Name} {string.Join(' ', Doors(view).Select(static door => door.SceneObject.Name))}";

    private static GUIView Top => GUIView.CreatedViews.Last(static view => view is not NotificationLabelUIView && view.Visible);

    private static IEnumerable<VKUIButtonComponent> Doors(GUIView view)
        => view.RootObject!.GetComponentsInChildren<VKUIButtonComponent>().Where(static button => !NoDoors.Contains(button.SceneObject.Name));

    /// <summary>Returns whether the view requires other players. The label of a single button doesn't count.</summary>
    private static bool IsDeadEnd(GUIView view) => view.RootObject!.GetComponentsInChildren<Label>()
        .Exists(static label => label.Text?.Contains(OnlineFeatures.Reason) == true && label.SceneObject.Name != "RemainingTime");

    private static IEnumerable<string> FindWronglyOrderedDoors(GUIView view)
    {
        foreach (var grid in view.RootObject!.GetComponentsInChildren<UISortedGrid>())
        {
            var doors = grid.GetChildren().Select(static it => it.SceneObject.GetComponentInChildren<VKUIButtonComponent>()).OfType<VKUIButtonComponent>();
            if (doors.SkipWhile(static door => door.IsEnabled).Any(static door => door.IsEnabled))
                yield return $"{grid.SceneObject.Name} has a disabled button before an enabled one: {Describe(view)}";
        }
        foreach (var group in Doors(view).GroupBy(static door => door.Transform.Parent))
        {
            foreach (var closed in group.Where(static door => !door.IsEnabled))
            {
                var place = closed.Transform.LocalPosition;
                if (group.FirstOrDefault(door => door.IsEnabled && IsBefore(place, door.Transform.LocalPosition)) is { } open)
                    yield return $"{view.GetType().Name} has the disabled {closed.SceneObject.Name} before {open.SceneObject.Name}";
            }
        }

        static bool IsBefore(Vector3 a, Vector3 b) => a.X <= b.X && a.Y >= b.Y;
    }

    private void Follow(string[] way)
    {
        GUIView.CloseAll(true);
        if (!session.IsCreatedField)
            WaitUntil(() => session.IsCreatedField && !Loader.IsLoading);
        GUIView.CloseAll(true);
        BuildMainUIAction.CreateUI(null, GameMode.BUILD);
        Step(0.1f);
        Press(Find("MenuButton"));
        foreach (var name in way)
            Press(Find(name));
    }

    private static VKUIButtonComponent Find(string name) => Top.RootObject!.FindInChildren(name)!.GetComponent<VKUIButtonComponent>()!;

    private void Press(VKUIButtonComponent door)
    {
        door.Click();
        Step(0.2f);
        // Skips the story scene with which an event begins.
        WaitUntil(static () =>
        {
            var scene = GUIViewNGUI.GetFirstView<StoryUtageUIView>();
            scene?.ScenarioPlayer.Skip();
            return scene == null && !Loader.IsLoading;
        });
        Step(0.2f);
    }
}
