namespace Tovari;

public interface ScoreEventService : Service
{
    ScoreEventPlayer GetPlayer(int eventId);
}
