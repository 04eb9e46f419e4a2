namespace Tovari;

/// <summary>Tests that replace the clock or the log, which all tests of the process share.</summary>
[CollectionDefinition("Clock", DisableParallelization = true)]
public class ClockCollection;
