using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player something in one line that goes by itself.</summary>
public class NotificationLabelUIAction : GUISharedViewAction<NotificationLabelUIView>
{
    public NotificationLabelUIAction(string msg, Color color) => (View.LabelString, View.LabelColor) = (msg, color);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.SetViewToUIViewComponent();
    }
}

public class NotificationLabelUIView : GUISafeFixedView
{
    private const int InFrontOfAll = 100;

    public NotificationLabelUIView() => TemplatePathList.Add(GUITemplatePaths.NOTIFICATION_LABEL);

    public string LabelString
    {
        set => Properties.Add(Text("Label", value));
    }

    /// <summary>Colours the band behind the words, which warns or just tells.</summary>
    public Color LabelColor
    {
        set
        {
            GoesWithScreen = value == UIUtils.WARNING_COLOR;
            Properties.Add(Picture("Band", GoesWithScreen ? "notice_red" : "notice"));
        }
    }

    /// <summary>A warning mostly answers something that was done on the open screen. Other ones are for the player wherever he goes.</summary>
    public bool GoesWithScreen { get; set; }

    public void SetViewToUIViewComponent()
    {
        if (RootObject!.GetComponent<NotificationLabelComponent>() is { } component)
            component.View = this;
        RootObject.SetLayerRecursively(VKLayers.FRONT_LAYER);
        SetSortingOrder(GetCountByType<GUIViewNGUI>() + InFrontOfAll);
    }
}

/// <summary>Keeps the lines on the screen in order: the newest at the bottom, and no more than five. The template ends its own.</summary>
public class NotificationLabelComponent : Component
{
    private const int MaximumLabel = 5;
    private const float Gap = 20;

    /// <summary>Who explains the first day speaks where the lines stand otherwise.</summary>
    private const float BelowGuide = 100;

    /// <summary>The strip between the upper edge and the ribbon of a dialog, whose question must stay readable.</summary>
    private const float AboveDialog = 180;

    private bool isAboveDialog;

    /// <summary>The line itself; its height is that of the row.</summary>
    public Label? Label { get; set; }

    public Camera? FrontCamera { get; set; }

    public NotificationLabelUIView? View { get; set; }

    public float LabelHeight => Label.Exists() ? Label.Height : 0;

    /// <summary>The newest first.</summary>
    private static List<NotificationLabelComponent> LabelList => World.Current.State<Labels>().All;

    /// <summary>The one in front; none that closes already.</summary>
    private static GUIPopupView? Dialog => GUIView.CreatedViews.OfType<GUIPopupView>().LastOrDefault(static dialog => dialog.Visible);

    private static GUIStackableView? Screen => GUIStackableView.IsWindowStackEmpty ? null : GUIStackableView.LastViewStack();

    /// <summary>Ends the line after this frame.</summary>
    public void Close()
    {
        StartCoroutine(CloseLater());

        IEnumerator CloseLater()
        {
            yield return WaitEndOfFrame.Instance;
            ForceCloseView();
        }
    }

    public void ForceCloseView()
    {
        LabelList.Remove(this);
        SortLabel();
        View?.Close();
    }

    public void SortLabel()
    {
        isAboveDialog = Dialog != null;
        var top = Player.Instance is { TutorialData.IsNotOver: true } ? -BelowGuide : isAboveDialog ? AboveDialog : 0;
        for (var i = 0; i < LabelList.Count; i++)
        {
            var line = LabelList[i];
            if (!line.Exists())
                continue;
            var row = line.LabelHeight + Gap;
            line.Transform.LocalPosition = new Vector3(0, i * row, 0);
            // The template's place is near the upper edge: the oldest line stands there, and newer ones move all others no higher.
            if (line.Label.Exists())
                line.Label.Transform.LocalPosition = new Vector3(0, top + (1 - LabelList.Count) * row, 0);
            // One camera sees them all, and only from the middle of the screen.
            if (line.FrontCamera.Exists())
                line.FrontCamera.Enabled = i == 0;
        }
    }

    protected override void OnCreate() => LabelList.Insert(0, this);

    protected override void OnStart()
    {
        // Who taps again sees that it counted, and not the same line twice.
        foreach (var same in LabelList.FindAll(line => line != this && line.Label.Exists() && line.Label.Text == Label?.Text))
            same.ForceCloseView();
        SortLabel();
        while (LabelList.Count > MaximumLabel)
            LabelList[MaximumLabel].ForceCloseView();
        if (View is { GoesWithScreen: true })
            StartCoroutine(CloseWith(Screen, Dialog));
    }

    protected override void OnUpdate()
    {
        if (isAboveDialog != (Dialog != null))
            SortLabel();
    }

    protected override void OnDestroy()
    {
        LabelList.Remove(this);
        if (View is { IsCreated: true, IsDestroying: false })
            View.Close();
    }

    private IEnumerator CloseWith(GUIStackableView? screen, GUIPopupView? dialog)
    {
        while (Screen == screen && (dialog == null || GUIView.CreatedViews.Contains(dialog)))
            yield return null;
        ForceCloseView();
    }

    private class Labels
    {
        public List<NotificationLabelComponent> All { get; } = [];
    }
}
