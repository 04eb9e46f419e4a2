namespace Tovari;

public interface LeagueService : Service;
