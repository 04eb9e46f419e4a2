namespace Tovari.Content;

/// <summary>Builds some kinds of source files. For another kind, write a class and add it to the steps of the content builder.</summary>
public interface IContentStep
{
    /// <summary>
    /// The version of code outside the step's own assembly that the results depend on, such as the game's. When it changes, all jobs of the step run
    /// again.
    /// </summary>
    string Version => "";

    /// <summary>
    /// Returns the jobs that build the step's sources. Removes these sources from the pool, except those that a later step needs, too.
    /// </summary>
    IEnumerable<ContentJob> CreateJobs(SourcePool pool);
}
