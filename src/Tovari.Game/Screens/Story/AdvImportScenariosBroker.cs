using Tovari.Engine;

namespace Tovari;

/// <summary>The list of all scenes that the game came with. The content builder writes it.</summary>
[TemplateRecord]
public class AdvImportScenariosBroker
{
    public ImportedScenarios scenarios { get; set; } = new();
}

[TemplateRecord]
public class ImportedScenarios
{
    public List<ImportedChapter> Chapters { get; set; } = [];
}

[TemplateRecord]
public class ImportedChapter
{
    public List<ImportedBook> Books { get; set; } = [];
}

/// <summary>A file of scenes.</summary>
[TemplateRecord]
public class ImportedBook
{
    /// <summary>The path of its text.</summary>
    public string Name { get; set; } = "";

    /// <summary>The labels of its scenes.</summary>
    public List<string> Sheets { get; set; } = [];
}
