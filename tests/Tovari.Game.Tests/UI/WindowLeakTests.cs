/*
 * Checks that opening and closing windows leaves nothing behind, neither objects in the scene nor
 * memory held by references. Openers maps a name to a function that opens one kind of window, and
 * the theory runs once per name. Show opens and closes such a window and returns weak references,
 * while CountObjects counts the scene before and after many rounds. The small view classes at the
 * end cover base classes through the templates that the constructor registers.
 */
using System.Runtime.CompilerServices;

namespace Tovari;

public sealed class WindowLeakTests : UITest
{
    /// <summary>
    /// High enough that a single object left behind per round shows up as a difference of 200. The
    /// name of the test repeats this number.
    /// </summary>
    private const int Rounds = 200;

    /// <summary>For each kind of window, a function that opens a window and returns its view.</summary>
    private static readonly Dictionary<string, Func<GUIView>> Openers = new()
    {
        ["message"] = static () => Perform(new MessageBoxUIAction("知らせ", "城の改良が終わりました。")),
        ["message with icons"] = static () => Perform(new MessageBoxUIAction("褒美", "Gold 1200", isIncludeIcon: true)),
        ["large question"] = static () => Perform(
            new MessageBoxUIAction("確認", "続けますか？", type: MessageBoxType.YesNo, popupType: GUIPopupView.PopupWindowType.Large)),
        ["reward"] = static () => Perform(new RewardUIAction("金獲得", ItemSet.CreateByNotGemsResource(ResourceType.Gold, 1000))),
        ["input"] = static () => Perform(new InputBoxUIAction("名前", static _ => { })),
        ["line"] = static () => Perform(new NotificationLabelUIAction("倉がいっぱいです。", UIUtils.WARNING_COLOR)),
        ["page"] = static () => Perform(new GUIWebViewAction(URLType.Help)),
        ["pictures"] = static () => Perform(new InfoImageMenuUIAction()),
        ["list"] = static () => Create(new ListView()),
        ["button row"] = static () => Create(new RowView()),
        ["floating"] = static () => Create(new FloatingView { Target = Scene.Find("Updates")!.Transform }),
        ["effect"] = static () => Create(new EffectView()),
    };

    /// <summary>
    /// The test framework creates a new instance for each case, so the templates are registered
    /// before any window is opened.
    /// </summary>
    public WindowLeakTests()
    {
        AddTemplate("Test/List", """<Panel><Paper size="480,540"><ListArea/></Paper></Panel>""");
        AddTemplate("Test/Row", """<ListItem/>""");
        AddTemplate("Test/Button", """<Panel><Button name="Go" text="進む"/></Panel>""");
    }

    /// <summary>
    /// Only the names are passed to the theory, so each kind appears as a readable case of its own.
    /// Show looks up the function.
    /// </summary>
    public static TheoryData<string> WindowKinds => [.. Openers.Keys];

    [Theory]
    [MemberData(nameof(WindowKinds))]
    public void Opening_a_window_two_hundred_times_leaks_no_objects(string kind)
    {
        // A trial run whose references are ignored. Whatever is created once and then kept, such
        // as shared objects, exists before the baseline is taken and isn't mistaken for a leak.
        Show(kind);
        var objects = CountObjects();
        var references = new List<WeakReference>();
        for (var i = 0; i < Rounds; i++)
            references.AddRange(Show(kind));

        // Must come before the checks: a weak reference reports its target as alive until the
        // garbage collector has taken it.
        Assets.ReleaseUnused();
        Assert.Equal(objects, CountObjects());
        Assert.Empty(GUIView.CreatedViews);
        Assert.DoesNotContain(references, static it => it.IsAlive);
    }

    /// <summary>
    /// The action doesn't return its view, so the newest one is taken. This requires that Perform
    /// creates the view at once.
    /// </summary>
    private static GUIView Perform(GUIController action)
    {
        action.Perform();
        return GUIView.CreatedViews.Last();
    }

    private static GUIView Create(GUIView view)
    {
        view.Create();
        return view;
    }

    /// <summary>
    /// Counts an object and all its descendants. An object with two children, one of which has a
    /// child, gives 1 + (1 + 1) + 1 = 4.
    /// </summary>
    private static int Count(Transform it) => 1 + it.Children.Sum(Count);

    /// <summary>Opens and closes a window. Returns weak references to its view, root object and textures, to check that they are released.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference[] Show(string kind)
    {
        // The strong references exist only in this method. Were it inlined into the loop of the
        // caller, they could stay alive there and make the check fail.
        var view = Openers[kind]();
        Step(0.2f);
        var root = view.RootObject!;
        // This query is lazy and runs when the array below is built, so that has to happen before
        // the window is closed. OfType drops widgets without a texture.
        var textures = root.GetComponentsInChildren<TextureWidget>().Select(static widget => widget.Texture).OfType<Texture>();
        WeakReference[] references = [new(view), new(root), .. textures.Select(static texture => new WeakReference(texture))];
        view.Close();
        // Gives the window time to finish closing, so that its objects are gone before they are
        // counted.
        Step(1);
        return references;
    }

    private int CountObjects() => World.RootTransforms.Sum(Count);

    private class ListView : GUIStackableView
    {
        private Rows? rows;

        public ListView() => TemplatePathList.Add("Test/List");

        protected override void OnCreated()
        {
            base.OnCreated();
            // The list is created after the base class has finished, because it is attached to
            // this view.
            rows = new Rows(this);
            rows.Create();
        }
    }

    private class Rows(GUIWindowedView view) : GUICameraScrollListSubview(view, ScrollType.VERTICAL, false, GUITemplatePaths.CAMERA_SCROLL)
    {
        protected override void GenerateElements()
        {
            // Twenty elements, so that a leak in the rows of a list would multiply as well.
            for (var i = 0; i < 20; i++)
                AddChild(CreateScrollElement(i, "Row", Resources2.LoadPrefab("Test/Row", allowNull: false)!), false);
        }
    }

    private class RowView : GUIGroupButtonView
    {
        public RowView()
        {
            TemplatePathList.Add("Test/Button");
            // The name must match the button in the template. The handler refers to the view, so a
            // button that outlived its window would keep the view alive too.
            Properties.Add(new GUIControllerInfo { Name = "Go", ClickEvent = _ => Close() });
        }
    }

    private class EffectView : GUIEffectView
    {
        public EffectView() => TemplatePathList.Add("Test/Button");
    }

    private class FloatingView : GUIHoverView
    {
        public FloatingView() => TemplatePathList.Add("Test/Button");
    }
}
