using System.Collections;
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A strip of pages, or a grid of other items.</summary>
public abstract class GUIScrollSubviewPerPage(GUIViewNGUI view, SceneObject? contentObject) : GUISubview(view, contentObject)
{
    private CenterOnChildExtension? centerOnChild;
    private ScrollView? scrollView;
    private UISortedGrid? grid;

    /// <summary>Raised when another page begins to move to the middle, with the index of that page.</summary>
    public event Action<int> ViewUpdateEvent = static _ => { };

    /// <summary>Index of the current page, which is in the middle or on its way there.</summary>
    public int LastUpdatedIndex { get; set; }

    /// <summary>Index of the page to open with; null for the page nearest to the middle.</summary>
    public int? InitialIndex { get; init; }

    /// <summary>Whether the strip is still moving after a drag, or is scrolling to a page.</summary>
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
            var firstPage = InitialIndex is { } first ? FindPage(first) : null;
            // Centres the page immediately, too. Otherwise, the strip would jump after its first frame.
            if (firstPage == null)
                centerOnChild.Recenter(immediately: true);
            else
                centerOnChild.CenterOn(firstPage, immediately: true);
            centerOnChild.ScheduleCentering(firstPage);
        }
        DebugLog.Log($"######{GetType().Name}の生成時間 : {watch.ElapsedMilliseconds}[ms]#####");
    }

    /// <summary>Scrolls to the start of the strip.</summary>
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
        element.RootObjectOrSelf.Transform.SetParent(grid!.Transform, Parenting.KeepLocalTransform);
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

    /// <summary>Scrolls a page to the middle.</summary>
    /// <param name="indexDiff">
    /// On an endless strip, the direction of the page: 1 for right, -1 for left. If no page follows the current one in that direction, the page at
    /// the other end is moved there first. Ignored for other strips.
    /// </param>
    public void ForceCenter(int index, int indexDiff)
    {
        if (indexDiff != 0 && grid!.SceneObject.GetComponent<WrapContent>() is { } wrap)
        {
            var last = grid.GetChildren().MaxBy(child => child.Position.X * indexDiff);
            if (last != null && GetIndex(last.SceneObject) == LastUpdatedIndex)
                wrap.Wrap(indexDiff);
        }
        if (FindPage(index) is not { } page)
            return;
        IsScrolling = true;
        centerOnChild!.ForceCenter(page);
    }

    /// <summary>Scrolls to the next page that exists: with a higher index for 1, with a lower one for -1.</summary>
    public void OnPressedArrow(int indexDiff)
    {
        if (!centerOnChild.Exists())
            centerOnChild = View.RootObject?.GetComponentInChildren<CenterOnChildExtension>();
        if (centerOnChild?.CenteredChild is not { } centered)
        {
            LogService.LogWarning("Couldn't find CenterOnChildExtension!");
            return;
        }
        var last = centerOnChild.Transform.Children.Max(static child => GetIndex(child.SceneObject)) ?? 0;
        var target = Math.Clamp((GetIndex(centered) ?? 0) + indexDiff, 0, last);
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
        if (!centered.Exists() || GetIndex(centered) is not { } index || index == LastUpdatedIndex)
            return;
        LastUpdatedIndex = index;
        ViewUpdateEvent(index);
    }

    /// <summary>A handler for the <see cref="VKUIElementComponentNGUI.DragEvent"/> of items. Updates the current page.</summary>
    protected virtual void OnDrag(VKUIElementComponent element) => OnRecenter(centerOnChild?.CenteredChild);

    private static int? GetIndex(SceneObject page) => page.GetComponent<VKUIDragPanelContentComponent>()?.Index;

    private SceneObject? FindPage(int index)
        => centerOnChild.Exists() ? centerOnChild.Transform.Children.FirstOrDefault(c => GetIndex(c.SceneObject) == index)?.SceneObject : null;
}

public class CenterOnChildExtension : CenterOnChild
{
    private Action? pendingCentering;

    /// <summary>
    /// Centres the given child, or the nearest one if it is null, at the end of the frame. If this object is inactive, the child is centred when the
    /// object is active again.
    /// </summary>
    public void ScheduleCentering(SceneObject? child)
    {
        pendingCentering = () =>
        {
            if (child.Exists())
                CenterOn(child, immediately: true);
            else
                Recenter();
        };
        if (SceneObject.ActiveInHierarchy)
            StartCoroutine(CenterAtEndOfFrame());
    }

    public void ForceCenter(SceneObject target) => CenterOn(target);

    protected override void OnEnable()
    {
        base.OnEnable();
        if (pendingCentering != null)
            StartCoroutine(CenterAtEndOfFrame());
    }

    private IEnumerator CenterAtEndOfFrame()
    {
        yield return WaitEndOfFrame.Instance;
        pendingCentering?.Invoke();
        pendingCentering = null;
    }
}
