/*
 * Shows slides read from a CSV file and lets the player page through them both ways. The field
 * initializer reads them before the constructor body runs, because the counter built there needs
 * their number. OnPerform shows the first slide, and after that arrows, taps and flicks all go
 * through ChangeSlide, which moves the index and updates counter and picture together.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One page about the land and its people.</summary>
public record Summary(string Image, string NameImage, string Heading, string Text);

/// <summary>Pages to read while the game loads.</summary>
public class SummaryUIAction : GUISharedViewAction<SummaryUIView>
{
    private readonly Summary[] summaries = ReadSummaries();
    private int currentSlideIndex;

    public SummaryUIAction()
    {
        Properties.Add(new GUIControllerInfo { Name = "ArrowLeft", ClickEvent = _ => ChangeSlide(false) });
        Properties.Add(new GUIControllerInfo { Name = "ArrowRight", ClickEvent = _ => ChangeSlide(true) });
        Properties.Add(new GUIControllerInfo { Name = "TouchTarget", ClickEvent = _ => ChangeSlide(true), EnabledSE = false });
        Properties.Add(CountSlides());
    }

    public void ChangeSlide(bool forward)
    {
        var pages = View.RootObject!.GetComponentInChildren<SummaryComponent>()!;
        // A request during a running slide is dropped before the index moves, so counter and
        // picture stay in step.
        if (pages.IsDuringSlide)
            return;
        // Adding Length - 1 steps back without a negative remainder: with 5 slides, back from 0
        // gives (0 + 4) % 5 = 4, and forward from 4 gives 0.
        currentSlideIndex = (currentSlideIndex + (forward ? 1 : summaries.Length - 1)) % summaries.Length;
        UpdateProperties([CountSlides()]);
        pages.ChangeSlide(summaries[currentSlideIndex], forward);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        var pages = View.RootObject!.GetComponentInChildren<SummaryComponent>()!;
        pages.Show(summaries[0]);
        pages.Flicked += ChangeSlide;
    }

    private static Summary[] ReadSummaries()
    {
        var file = Resources2.Load<TextAsset>(GameEnvironment.SUMMARY_PATH, allowNull: false)!;
        // The text has its line breaks written as a backslash and an n, which become real ones
        // here.
        return [.. new CSVReader(GameEnvironment.SUMMARY_PATH, file.Text, false).Lines.Select(static line => new Summary(
            line.GetString("Image"), line.GetString("CharacterNameImage"), line.GetString("Heading"), line.GetString("Text").Replace("\\n", "\n")))];
    }

    private GUIViewInfo CountSlides() => new() { Name = "SlideCounter", Text = $"～ {currentSlideIndex + 1}/{summaries.Length} ～" };
}

public class SummaryUIView : GUISafeFixedView
{
    public SummaryUIView() => TemplatePathList.Add(GUITemplatePaths.SUMMARY);
}
