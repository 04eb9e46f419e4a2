namespace Tovari;

public partial class Card
{
}
