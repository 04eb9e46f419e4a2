namespace Tovari;

/// <summary>A chapter of stories that certain cards open.</summary>
[WireType]
public partial class SideStoryChapter;
