namespace Tovari;

/// <summary>The behaviour of one unit.</summary>
public partial interface Algorithm
{
}
