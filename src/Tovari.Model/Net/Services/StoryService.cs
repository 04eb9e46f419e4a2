/*
 * Story calls that clients make after the login, through a StoryServiceExecutor.
 */
namespace Tovari;

public interface StoryService : Service
{
    StoryDatabase GetStoryDatabase();

    bool Read(StoryCategory category, int id, bool isEpilogue);
}
