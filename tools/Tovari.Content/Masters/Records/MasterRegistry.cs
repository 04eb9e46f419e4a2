using ExtraMaster;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>
/// All masters, with the places in the files where they are defined. Most are stored in <see cref="Master{T}"/>, as in the game, so that checks can
/// call the game's own code.
/// </summary>
internal sealed class MasterRegistry(IReadOnlyList<ContentFile> files)
{
    private readonly Dictionary<object, MasterEntry> entries = new(ReferenceEqualityComparer.Instance);

    public List<ContentMistake> Mistakes { get; } = [];

    /// <summary>The map element masters of hard stages.</summary>
    public ExtraMapElementMasters ExtraMasters { get; } = CreateExtraMasters();

    public IEnumerable<(T Master, MasterEntry Entry)> All<T>() where T : class =>
        Master<T>.GetList().Select(master => (master, entries[master]));

    public MasterEntry GetEntry(object master) => entries[master];

    public void Add<T>(int id, T master, MasterEntry entry) where T : class =>
        Add(id, master, entry, Master<T>.GetOrDefault, Master<T>.Add);

    public void Add<T>(int id, T master, MasterEntry entry, Func<int, T?> find, Action<int, T> add) where T : class
    {
        AddEntry(master, entry);
        if (find(id) is { } other)
            entry.Report("Id", $"{entries[other].Place} already defines {typeof(T).Name} {id}");
        else
            add(id, master);
    }

    /// <summary>Adds only the entry of a master. The master itself is stored elsewhere, for example a stage in its chapter.</summary>
    public void AddEntry(object master, MasterEntry entry) => entries.Add(master, entry);

    /// <summary>Reports a mistake that doesn't belong to a record, such as a missing record.</summary>
    /// <param name="name">The table, sheet or folder that the mistake belongs to.</param>
    public void ReportTableMistake(string name, string text)
    {
        var path = MasterAppearance.Folder + name;
        if (!files.Any(f => f.Folder == path))
            path += ".csv";
        Mistakes.Add(new ContentMistake(new SourcePlace(path, 1, 1), "MST06", text));
    }

    private static ExtraMapElementMasters CreateExtraMasters()
    {
        var sets = new ExtraMapElementMasters();
        sets.Initialize();
        return sets;
    }
}
