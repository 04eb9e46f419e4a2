namespace Tovari;

public static class ErrorList
{
    /// <summary>Fails if there are errors, and shows all of them. Assert.Empty shows only the first five, and shortens each to 50 characters.</summary>
    public static void AssertEmpty<T>(IEnumerable<T> errors)
    {
        var all = errors.Distinct().ToList();
        Assert.True(all.Count == 0, string.Join('\n', all));
    }
}
