namespace Tovari;

/// <summary>The league's data have changed.</summary>
[WireType]
public class RefleshCurrentLeagueDataNotify;
