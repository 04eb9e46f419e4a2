namespace Velmora;

public partial class Item
{
}
