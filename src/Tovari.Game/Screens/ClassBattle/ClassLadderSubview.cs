using Tovari.Engine;

namespace Tovari;

/// <summary>All classes with what they take, the highest on top. League and tournament have the same ones.</summary>
public abstract class ClassLadderSubview(
    GUIWindowedView view, string template, string rowTemplate, IEnumerable<ClassLadderSubview.Step> steps, TournamentClass ownClass)
    : GUIRecordListSubview<ClassLadderSubview.Step>(view, template)
{
    public record Step(TournamentClass Class, ClassRating Rating);

    /// <param name="delta">A share of what shows; positive goes down the list.</param>
    public void OnPressedArrow(float delta) => ViewCamera?.Scroll(-delta);

    protected override IEnumerable<Step> GetRecords() => steps.Reverse();

    protected override long GetId(Step record) => (long)record.Class;

    protected override string GetRowTemplate(Step record) => rowTemplate;

    protected override void ShowRow(SceneObject row, Step record)
        => row.GetComponent<TournamentClassItemComponent>()!.Initialize(record.Class, record.Rating, ownClass);
}
