/*
 * Declares the calls for listing gachas and playing one.
 */
namespace Tovari;

public interface GachaService : Service
{
    GachaLineup GetLineup();

    PlayGachaResult Play(int baseId, int priceId);
}
