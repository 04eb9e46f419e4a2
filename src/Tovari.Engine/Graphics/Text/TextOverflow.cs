namespace Tovari.Engine;

/// <summary>How a text that is larger than its limits is shown.</summary>
public enum TextOverflow
{
    /// <summary>The box is as large as the limits; letters become smaller until all of them fit.</summary>
    Shrink = 0,

    /// <summary>The box is as large as the limits; excess lines and letters aren't drawn.</summary>
    Clip = 1,

    /// <summary>The box takes the size of the text. The width limit only affects line breaks.</summary>
    Resize = 2,

    /// <summary>The box keeps its width and is as high as the lines.</summary>
    ResizeHeight = 3,
}
