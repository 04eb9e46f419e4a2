/*
 * Kinds of resource, one byte each, by which the wallet finds its entries.
 */
namespace Tovari;

public enum ResourceType : byte
{
}
