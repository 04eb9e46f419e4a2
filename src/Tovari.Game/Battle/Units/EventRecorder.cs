namespace Tovari;

/// <summary>The inputs of one battle.</summary>
public partial class EventRecorder;
