namespace Tovari;

/// <summary>The range of ratings that belongs to one class.</summary>
[WireType]
public class ClassRating
{
    public int RateLow { get; set; }

    /// <summary>The highest rating of the class; <see cref="int.MaxValue"/> if it has no upper limit.</summary>
    public int RateHigh { get; set; }
}

/// <summary>The range of ratings of each class, lowest class first.</summary>
public class ClassRatingList<T> : Dictionary<T, ClassRating> where T : notnull;
