/*
 * Shows help pages from a CSV table one at a time, with wraparound at both ends. The constructor
 * fills in the first page and connects the arrows and the touch area to ChangeSlide. OnPerform
 * then creates the view and finds the SummaryComponent that animates page changes. ChangeSlide
 * moves the shared index, updates the counter and hands the new page to that component.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One page about how the game is played.</summary>
/// <param name="NameImage">The file name of the crest next to the text.</param>
public record Summary(string Image, string NameImage, string Heading, string Text);

/// <summary>Shows pages to read while the game loads.</summary>
public class SummaryUIAction : GUISharedViewAction<SummaryUIView>
{
    /// <summary>
    /// Initialized before the constructor body, which already needs CurrentSlide. The table must
    /// have at least one row, or that access throws.
    /// </summary>
    private readonly SummaryReader summaryReader = new();
    private int currentSlideIndex;

    public SummaryUIAction()
    {
        OnClick("ArrowLeft", () => ChangeSlide(false));
        OnClick("ArrowRight", () => ChangeSlide(true));
        Properties.Add(new GUIControllerInfo { Name = "TouchTarget", ClickEvent = _ => ChangeSlide(true), EnabledSE = false });
        Properties.Add(Text("Heading", CurrentSlide.Heading));
        Properties.Add(Text("MainText", CurrentSlide.Text));
        Properties.Add(GetSlideCounter());
    }

    /// <summary>Null until the view has been created.</summary>
    public SummaryComponent? SummaryComp { get; private set; }

    public Summary CurrentSlide => summaryReader.Summaries[currentSlideIndex];

    public void ChangeSlide(bool forward)
    {
        // Ignores taps before OnPerform has found the component and while a slide is still moving,
        // so the index can't run ahead of the page on screen.
        if (SummaryComp is not { IsDuringSlide: false } pages)
            return;
        var count = summaryReader.Summaries.Length;
        // Going back adds count - 1 instead of subtracting 1, because % would keep a negative
        // value negative. With 5 pages, back from index 0 gives 4 % 5 = 4, and forward from 4
        // gives 5 % 5 = 0.
        currentSlideIndex = (currentSlideIndex + (forward ? 1 : count - 1)) % count;
        UpdateProperties([GetSlideCounter()]);
        pages.ChangeSlide(CurrentSlide, forward);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SummaryComp = View.RootObject!.GetComponentInChildren<SummaryComponent>()!;
        SummaryComp.SetUIAction(this);
    }

    private GUIViewInfo GetSlideCounter() => Text("SlideCounter", $"～ {currentSlideIndex + 1}/{summaryReader.Summaries.Length} ～");
}

public class SummaryUIView : GUISafeFixedView
{
    public SummaryUIView() => TemplatePathList.Add(GUITemplatePaths.SUMMARY);
}

public class SummaryReader
{
    public SummaryReader()
    {
        var file = Resources2.Load<TextAsset>(GameEnvironment.SUMMARY_PATH, allowNull: false)!;
        // A line break in the text is written as a backslash and an n in the table, and becomes a
        // real one here.
        Summaries = [.. new CSVReader(GameEnvironment.SUMMARY_PATH, file.Text, false).Lines.Select(static line => new Summary(
            line.GetString("Image"), line.GetString("CharacterNameImage"), line.GetString("Heading"), line.GetString("Text").Replace("\\n", "\n")))];
    }

    public Summary[] Summaries { get; }
}
