using Tovari.Engine;

namespace Tovari;

/// <summary>The list of all story scenes in the content. The content builder writes it.</summary>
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

/// <summary>A file with story scenes.</summary>
[TemplateRecord]
public class ImportedBook
{
    /// <summary>The path of the text file, without its extension.</summary>
    public string Name { get; set; } = "";

    /// <summary>The labels of the scenes in the file.</summary>
    public List<string> Sheets { get; set; } = [];
}
