using Tovari.Engine;

namespace Tovari;

/// <summary>Marks what belongs to the tutorial alone.</summary>
public partial class TutorialObjectComponent : Component;
