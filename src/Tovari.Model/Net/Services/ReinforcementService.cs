namespace Tovari;

public interface ReinforcementService : Service
{
    void SendEnableReinforcementNotify();
}
