using System.Collections;
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Pages in a strip: when the player lets go, the nearest one comes to the middle.</summary>
public abstract class GUIScrollSubviewPerPage(GUIViewNGUI view, SceneObject? contentObject) : GUISubview(view, contentObject)
{
    private CenterOnChildExtension? centerOnChild;
    private ScrollView? scrollView;
    private UISortedGrid? grid;

    /// <summary>Raised with the page that has come to the middle; not for the first page after creation.</summary>
    public event Action<int> ViewUpdateEvent = static _ => { };

    public int LastUpdatedIndex { get; set; }

    /// <summary>The page to open with. Without it that is the one nearest to the middle.</summary>
    public int? FirstIndex { get; init; }

    /// <summary>Taps mean nothing while the strip moves.</summary>
    public bool IsScrolling { get; private set; }

    public void Create()
    {
        if (!ContentObject.Exists())
            return;
        var watch = Stopwatch.StartNew();
        grid = ContentObject.GetComponent<UISortedGrid>();
        GenerateElements();
        ResetPosition();
        centerOnChild = ContentObject.GetComponent<CenterOnChildExtension>();
        if (centerOnChild != null)
        {
            centerOnChild.Centering += OnRecenter;
            centerOnChild.Reached += _ => OnStopScroll();
            centerOnChild.CenterInOneFrame(FirstIndex is { } first ? FindPage(first) : null);
        }
        DebugLog.Log($"######{GetType().Name}の生成時間 : {watch.ElapsedMilliseconds}[ms]#####");
    }

    /// <summary>Shows the start of the strip.</summary>
    public void ResetPosition()
    {
        if (!scrollView.Exists())
        {
            scrollView = ContentObject!.GetComponentInParent<ScrollView>(includeInactive: true);
            if (scrollView == null)
                return;
            scrollView.Glided += _ => OnStartScroll();
            scrollView.Arrived += _ => OnStopScroll();
            scrollView.Stopped += _ => OnStopScroll();
        }
        scrollView.ResetPosition();
    }

    public void AddChild(VKUIElementComponentNGUI element)
    {
        element.RootOrOwn.Transform.SetParent(grid!.Transform, Parenting.KeepLocal);
        grid.Reposition();
        if (ContentObject!.Transform.Children.Count == 1)
            ResetPosition();
    }

    public void RemoveChild(VKUIElementComponentNGUI element)
    {
        element.Transform.SetParent(null);
        grid!.Reposition();
    }

    public void Clear()
    {
        foreach (var child in grid!.Transform.Children.ToArray())
        {
            child.SetParent(null);
            child.SceneObject.SetActive(false);
            Scene.Destroy(child.SceneObject);
        }
    }

    public void OnStartScroll() => IsScrolling = true;

    public void OnStopScroll() => IsScrolling = false;

    public bool DoesIndexExist(int index) => FindPage(index) != null;

    public bool CanForceCenter() => centerOnChild.Exists() && centerOnChild.List != null;

    /// <summary>Brings a page to the middle.</summary>
    /// <param name="indexDiff">The way to it on a strip that goes round: a page is brought over from the other end.</param>
    public void ForceCenter(int index, int indexDiff)
    {
        if (indexDiff != 0 && grid!.SceneObject.GetComponent<WrapContent>() is { } wrap)
        {
            var last = grid.GetChildren().MaxBy(child => child.Position.X * indexDiff);
            if (last != null && IndexOf(last.SceneObject) == LastUpdatedIndex)
                wrap.Wrap(indexDiff);
        }
        if (FindPage(index) is not { } page)
            return;
        IsScrolling = true;
        centerOnChild!.ForceCenter(page);
    }

    /// <summary>Goes to the next page in that direction that exists.</summary>
    public void OnPressedArrow(int indexDiff)
    {
        if (!centerOnChild.Exists())
            centerOnChild = View.RootObject?.GetComponentInChildren<CenterOnChildExtension>();
        if (centerOnChild?.Centered is not { } centered)
        {
            LogService.LogWarning("Couldn't find CenterOnChildExtension!");
            return;
        }
        var last = centerOnChild.Transform.Children.Max(static child => IndexOf(child.SceneObject)) ?? 0;
        var target = Math.Clamp((IndexOf(centered) ?? 0) + indexDiff, 0, last);
        while (!DoesIndexExist(target))
        {
            var next = Math.Clamp(target + indexDiff, 0, last);
            if (next == target)
                return;
            target = next;
        }
        ForceCenter(target, 0);
    }

    protected virtual void OnRecenter(SceneObject? centered)
    {
        if (!centered.Exists() || IndexOf(centered) is not { } index || index == LastUpdatedIndex)
            return;
        LastUpdatedIndex = index;
        ViewUpdateEvent(index);
    }

    /// <summary>For the items' drag events: the report follows the strip while it is pulled.</summary>
    protected virtual void OnDrag(VKUIElementComponent element) => OnRecenter(centerOnChild?.Centered);

    private static int? IndexOf(SceneObject page) => page.GetComponent<VKUIDragPanelContentComponent>()?.Index;

    private SceneObject? FindPage(int index)
        => centerOnChild.Exists() ? centerOnChild.Transform.Children.FirstOrDefault(c => IndexOf(c.SceneObject) == index)?.SceneObject : null;
}

public class CenterOnChildExtension : CenterOnChild
{
    private Action? wish;

    /// <summary>Shows that child, or else brings the nearest one to the middle, after this frame. Below another window it waits for the player's return.</summary>
    public void CenterInOneFrame(SceneObject? child)
    {
        wish = () =>
        {
            if (child.Exists())
                CenterOn(child, atOnce: true);
            else
                Recenter();
        };
        if (SceneObject.ActiveInHierarchy)
            StartCoroutine(FulfilWish());
    }

    public void ForceCenter(SceneObject target) => CenterOn(target);

    protected override void OnEnable()
    {
        base.OnEnable();
        if (wish != null)
            StartCoroutine(FulfilWish());
    }

    private IEnumerator FulfilWish()
    {
        yield return WaitEndOfFrame.Instance;
        wish?.Invoke();
        wish = null;
    }
}
