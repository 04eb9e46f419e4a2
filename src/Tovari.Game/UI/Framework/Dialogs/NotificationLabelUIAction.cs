using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a line of text that disappears automatically.</summary>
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
    /// <summary>Keeps the sorting order of the line above that of all windows.</summary>
    private const int SortingOrderOffset = 100;

    public NotificationLabelUIView() => TemplatePathList.Add(GUITemplatePaths.NOTIFICATION_LABEL);

    public string LabelString
    {
        set => Properties.Add(Text("Label", value));
    }

    /// <summary>Selects the band behind the text: a red one if the colour is <see cref="UIUtils.WARNING_COLOR"/>, otherwise the normal one.</summary>
    public Color LabelColor
    {
        set
        {
            ClosesWithScreen = value == UIUtils.WARNING_COLOR;
            Properties.Add(Picture("Band", ClosesWithScreen ? "notice_red" : "notice"));
        }
    }

    /// <summary>
    /// Whether the line disappears when the player leaves the current screen or dialog. <see cref="LabelColor"/> sets this for warnings, because most
    /// of them concern an action there.
    /// </summary>
    public bool ClosesWithScreen { get; set; }

    /// <summary>Passes this view to its component, and puts the line in front of all windows.</summary>
    public void SetViewToUIViewComponent()
    {
        if (RootObject!.GetComponent<NotificationLabelComponent>() is { } component)
            component.View = this;
        RootObject.SetLayerRecursively(VKLayers.FRONT_LAYER);
        SetSortingOrder(GetCountByType<GUIViewNGUI>() + SortingOrderOffset);
    }
}

/// <summary>
/// Arranges the visible lines, the newest at the bottom, and limits them to five. The animation in the template calls
/// <see cref="Close"/> at its end.
/// </summary>
public class NotificationLabelComponent : Component
{
    private const int MaximumLabel = 5;
    private const float Gap = 20;

    /// <summary>Distance by which the lines are moved down during the tutorial, so that they are below the text of its guide.</summary>
    private const float TutorialOffset = 100;

    /// <summary>Distance by which the lines are moved up while a dialog is open, so that the top line is above its title.</summary>
    private const float DialogOffset = 180;

    /// <summary>Whether a dialog was open when the lines were last arranged.</summary>
    private bool wasDialogOpen;

    /// <summary>The text. Its height determines the distance to the next line.</summary>
    public Label? Label { get; set; }

    public Camera? FrontCamera { get; set; }

    public NotificationLabelUIView? View { get; set; }

    public float LabelHeight => Label.Exists() ? Label.Height : 0;

    /// <summary>All visible lines, the newest first.</summary>
    private static List<NotificationLabelComponent> LabelList => World.Current.State<Labels>().All;

    /// <summary>The front dialog. Dialogs that are already closing don't count.</summary>
    private static GUIPopupView? FrontDialog => GUIView.CreatedViews.OfType<GUIPopupView>().LastOrDefault(static dialog => dialog.Visible);

    private static GUIStackableView? CurrentScreen => GUIStackableView.IsWindowStackEmpty ? null : GUIStackableView.LastViewStack();

    /// <summary>Closes all warnings, but no other lines.</summary>
    public static void CloseWarnings() => LabelList.FindAll(static line => line.View is { ClosesWithScreen: true }).ForEach(static line => line.ForceCloseView());

    /// <summary>Closes the line at the end of this frame.</summary>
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

    /// <summary>Updates the positions of all lines.</summary>
    public void SortLabel()
    {
        wasDialogOpen = FrontDialog != null;
        var top = Player.Instance is { TutorialData.IsNotOver: true } ? -TutorialOffset : wasDialogOpen ? DialogOffset : 0;
        for (var i = 0; i < LabelList.Count; i++)
        {
            var line = LabelList[i];
            if (!line.Exists())
                continue;
            var row = line.LabelHeight + Gap;
            line.Transform.LocalPosition = new Vector3(0, i * row, 0);
            // The oldest line is at the top, and newer ones are below it.
            if (line.Label.Exists())
                line.Label.Transform.LocalPosition = new Vector3(0, top + (1 - LabelList.Count) * row, 0);
            // A single camera draws all lines: the camera of the newest line, because the object of that line is at the centre of the screen.
            if (line.FrontCamera.Exists())
                line.FrontCamera.Enabled = i == 0;
        }
    }

    protected override void OnCreate() => LabelList.Insert(0, this);

    protected override void OnStart()
    {
        // Replaces an older line with the same text. So the player sees a reaction to a repeated tap, but no second line.
        foreach (var duplicate in LabelList.FindAll(line => line != this && line.Label.Exists() && line.Label.Text == Label?.Text))
            duplicate.ForceCloseView();
        SortLabel();
        while (LabelList.Count > MaximumLabel)
            LabelList[MaximumLabel].ForceCloseView();
        if (View is { ClosesWithScreen: true })
            StartCoroutine(CloseWithScreenOrDialog(CurrentScreen, FrontDialog));
    }

    protected override void OnUpdate()
    {
        if (wasDialogOpen != (FrontDialog != null))
            SortLabel();
    }

    protected override void OnDestroy()
    {
        LabelList.Remove(this);
        if (View is { IsCreated: true, IsDestroying: false })
            View.Close();
    }

    /// <summary>Waits until the player leaves the screen or the dialog closes, and then closes the line.</summary>
    private IEnumerator CloseWithScreenOrDialog(GUIStackableView? screen, GUIPopupView? dialog)
    {
        while (CurrentScreen == screen && (dialog == null || GUIView.CreatedViews.Contains(dialog)))
            yield return null;
        ForceCloseView();
    }

    private class Labels
    {
        public List<NotificationLabelComponent> All { get; } = [];
    }
}
