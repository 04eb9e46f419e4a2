namespace Tovari.Content;

/// <summary>
/// Builds one kind of source. To add a kind, write a class and name it in the steps of the content builder.
/// </summary>
public interface IContentStep
{
    /// <summary>
    /// What else than its sources and the module it lies in decides the result, such as the game's code: a change builds all
    /// jobs of the step again.
    /// </summary>
    string Version => "";

    /// <summary>Takes its sources from the tree and says what it will make of them, without reading them.</summary>
    IEnumerable<ContentJob> Plan(ContentTree tree);
}
