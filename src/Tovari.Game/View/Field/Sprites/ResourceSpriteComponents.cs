/*
 * Concrete component types that add nothing to the stock display inherited from
 * ResourceSpriteComponent.
 */
namespace Tovari;

public class ResourceStoreSpriteComponent : ResourceSpriteComponent;

public class GoldMineSpriteComponent : ResourceSpriteComponent;

public class TovariFarmSpriteComponent : ResourceSpriteComponent;

public class WheatFieldSpriteComponent : ResourceSpriteComponent;
