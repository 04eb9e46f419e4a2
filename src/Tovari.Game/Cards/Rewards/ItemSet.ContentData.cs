/*
 * The shared type that lets one list of contents mix different kinds.
 */
namespace Tovari;

public partial class ItemSet
{
    /// <summary>What an entry gives.</summary>
    public partial interface ContentData
    {
        string GetDisplayName(bool isNeedLevel) => throw new NotImplementedException();
    }
}
