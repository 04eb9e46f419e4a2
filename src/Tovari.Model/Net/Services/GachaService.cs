namespace Tovari;

public interface GachaService : Service
{
    GachaLineup GetLineup();
}
