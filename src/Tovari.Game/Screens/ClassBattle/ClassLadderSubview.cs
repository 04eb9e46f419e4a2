using Tovari.Engine;

namespace Tovari;

/// <summary>Lists all classes with the required ratings, the highest first. League and tournament have the same classes.</summary>
public abstract class ClassLadderSubview(
    GUIWindowedView view, string template, string rowTemplate, IEnumerable<ClassLadderSubview.Step> steps, TournamentClass ownClass)
    : GUIRecordListSubview<ClassLadderSubview.Step>(view, template)
{
    public record Step(TournamentClass Class, ClassRating Rating);

    /// <param name="delta">Distance as a share of the visible part; positive values scroll down.</param>
    public void OnPressedArrow(float delta) => ViewCamera?.Scroll(-delta);

    protected override IEnumerable<Step> GetRecords() => steps.Reverse();

    protected override long GetId(Step record) => (long)record.Class;

    protected override string GetRowTemplate(Step record) => rowTemplate;

    protected override void ShowRow(SceneObject row, Step record)
        => row.GetComponent<TournamentClassItemComponent>()!.Initialize(record.Class, record.Rating, ownClass);
}
