using Tovari.Engine;

namespace Tovari;

/// <summary>Lists all classes with the required ratings, the highest first. League and tournament have the same classes.</summary>
public abstract class ClassLadderSubview(
    GUIWindowedView view, string template, string rowTemplate, IEnumerable<ClassLadderSubview.ClassEntry> steps, TournamentClass ownClass)
    : GUIRecordListSubview<ClassLadderSubview.ClassEntry>(view, template)
{
    public record ClassEntry(TournamentClass Class, ClassRating Rating);

    /// <param name="delta">Distance as a share of the visible part; positive values scroll down.</param>
    public void OnPressedArrow(float delta) => ViewCamera?.ScrollByShare(-delta);

    protected override IEnumerable<ClassEntry> GetRecords() => steps.Reverse();

    protected override long GetId(ClassEntry record) => (long)record.Class;

    protected override string GetRowTemplatePath(ClassEntry record) => rowTemplate;

    protected override void FillRow(SceneObject row, ClassEntry record)
        => row.GetComponent<TournamentClassItemComponent>()!.Initialize(record.Class, record.Rating, ownClass);
}
