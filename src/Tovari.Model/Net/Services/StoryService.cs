namespace Tovari;

public interface StoryService : Service
{
    StoryDatabase GetStoryDatabase();
}
