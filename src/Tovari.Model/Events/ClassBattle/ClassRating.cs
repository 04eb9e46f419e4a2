namespace Tovari;

/// <summary>The ratings that belong to one class.</summary>
[WireType]
public class ClassRating
{
    public int RateLow { get; set; }

    public int RateHigh { get; set; }
}

/// <summary>The ratings of all classes, from the lowest.</summary>
public class ClassRatingList<T> : Dictionary<T, ClassRating> where T : notnull;
