using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the ground on which units and headquarters can't be placed. A cell has at most one tile.</summary>
public sealed class PlaceTileRenderer : OpenGLRenderer
{
    private readonly List<Tile> renderQueue = new(512);

    /// <summary>For each cell, the index of its tile in the queue plus 1; 0 for no tile.</summary>
    private readonly ushort[] idxList = new ushort[Field.FIELD_AREA];

    public PlaceTileRenderer(GLRenderManager manager)
    {
        var pictures = Resources2.Load<MultiSpriteContainer>(GameEnvironment.FieldPlaceTileContainerPath, allowNull: false)!;
        renderData = [.. pictures.Atlas.Sprites.Select(static sprite => CreateMesh(sprite, FLOOR_ROTATION, 1))];
        tex = pictures.Atlas.Sprites[0].Texture;
        mat = Resources2.Load<Material>(GameEnvironment.FieldPlaceTileMatPath, allowNull: false)!;
        manager.Add(this, pre: true);
    }

    public Material Material { get => mat; set => mat = value; }

    protected override bool IsEmpty => renderQueue.Count == 0;

    public override int GetRenderOrder() => 1;

    /// <param name="val">Index of the tile's picture in the atlas that the constructor loads.</param>
    public void Enqueue(int val, Vector3 worldPos, int pos)
    {
        renderQueue.Add(new Tile(val, worldPos, pos));
        idxList[pos] = (ushort)renderQueue.Count;
    }

    public void Remove(int mapPos)
    {
        if (idxList[mapPos] is not (> 0 and var number))
            return;
        var last = renderQueue[^1];
        renderQueue[number - 1] = last;
        idxList[last.Pos] = number;
        idxList[mapPos] = 0;
        renderQueue.RemoveAt(renderQueue.Count - 1);
    }

    public void Clear()
    {
        renderQueue.ForEach(tile => idxList[tile.Pos] = 0);
        renderQueue.Clear();
    }

    protected override void DoRender()
    {
        Immediate.SetColor(Color.Neutral);
        foreach (var tile in renderQueue)
            RenderSprite(tile.Val, tile.WorldPos);
    }

    private readonly record struct Tile(int Val, Vector3 WorldPos, int Pos);
}
