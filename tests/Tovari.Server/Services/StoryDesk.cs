/*
 * Answers requests for the story database with a newly created one.
 */
namespace Tovari.Server;

public class StoryDesk : Desk, StoryService
{
    public StoryDatabase GetStoryDatabase() => new();
}
