namespace Tovari.Content;

/// <summary>Builds one kind of source file. For another kind, write a class and add it to the steps of the content builder.</summary>
public interface IContentStep
{
    /// <summary>
    /// The version of everything that the results depend on besides the sources and the step's
    /// own assembly, such as the game's code. When it changes, all jobs of the step run again.
    /// </summary>
    string Version => "";

    /// <summary>Removes the step's sources from the pool and returns the jobs that will build them.</summary>
    IEnumerable<ContentJob> CreateJobs(SourcePool pool);
}
