/*
 * Keeps one serialized story database per user. Reading a scene loads the user's database, changes
 * it and stores it again as a whole.
 */
namespace Tovari.Server;

/// <summary>Stores which scenes each user has read.</summary>
public class StoryHandler : ServiceHandler, StoryService
{
    public StoryDatabase GetStoryDatabase()
        => Server.GetState<ReadStories>().Records.GetValueOrDefault(Account.Id) is { } record
            ? SerializeUtils.GetObject<StoryDatabase>(Convert.FromBase64String(record))!
            : new StoryDatabase();

    public bool Read(StoryCategory category, int id, bool isEpilogue)
    {
        var stories = GetStoryDatabase();
        stories.Read(category, id, isEpilogue);
        // GetStoryDatabase returns a deserialized copy, so the change is lost unless it is written
        // back here.
        Server.GetState<ReadStories>().Records[Account.Id] = Convert.ToBase64String(SerializeUtils.GetByteArray(stories));
        Server.Save<ReadStories>();
        return true;
    }
}

/// <summary>Serialized story databases in Base64, by user id.</summary>
public class ReadStories
{
    public Dictionary<long, string> Records { get; set; } = [];
}
