namespace Tovari;

public interface IRaidBossEventService : Service;
