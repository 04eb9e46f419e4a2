using System.Globalization;

namespace Tovari.Content;

/// <summary>Draws figures from all directions and in all movements.</summary>
internal static class FigureFrames
{
    private const int UnitDirectionCount = 8;

    /// <summary>Draws all directions and frames of a figure. Units are drawn as a preview, in vermilion and with rarity 2.</summary>
    public static List<DrawnPicture> Draw(this FigureSources sources, ContentFile file, AtlasSettings settings)
        => FigureSources.IsUnit(file) ? DrawUnit(sources.Read(file, "vermilion", 2), file.NameWithoutExtension, settings) : DrawWeapon(sources, file, settings);

    /// <summary>
    /// Draws all pictures of a unit. Names such as "FighterV_01_0_4_2" end with the movement (0 for walking, 1 for fighting), the direction and the
    /// frame.
    /// </summary>
    public static List<DrawnPicture> DrawUnit(Figure figure, string name, AtlasSettings settings)
    {
        var pictures = new List<DrawnPicture>();
        foreach (var (type, move, frames) in new[] { (0, "walk", 5), (1, "hit", 4) })
        {
            for (var frame = 0; frame < frames; frame++)
            {
                var pose = figure.CreateShapes(move, frame);
                for (var direction = 0; direction < UnitDirectionCount; direction++)
                    pictures.Add(FigureRenderer.Draw($"{name}_{type}_{direction}_{frame}", pose, GetUnitAngle(direction, UnitDirectionCount), figure.Lean, false, settings));
            }
        }
        return pictures;
    }

    /// <summary>
    /// Draws all pictures of a weapon. Names such as "Cannon2_03_0" contain level, direction and frame. "Cannon2Rest_03_0" is shown while the weapon
    /// has no target.
    /// </summary>
    private static List<DrawnPicture> DrawWeapon(FigureSources sources, ContentFile file, AtlasSettings settings)
    {
        var pictures = new List<DrawnPicture>();
        for (int level = 1, levels = 1; level <= levels; level++)
        {
            var figure = sources.Read(file, "iron", level);
            levels = figure.Read("levels", 1);
            var name = levels > 1 ? file.NameWithoutExtension + level.ToString(CultureInfo.InvariantCulture) : file.NameWithoutExtension;
            Draw(figure, name, "hit", figure.Read("frames", 1));
            Draw(figure, name + "Rest", "rest", figure.Read("restFrames", 0));
        }
        return pictures;

        void Draw(Figure figure, string name, string move, int frames)
        {
            var (directions, isClockwise) = (figure.Read("directions", 1), figure.Read("clockwise", false));
            for (var frame = 0; frame < frames; frame++)
            {
                var pose = figure.CreateShapes(move, frame);
                for (var direction = 0; direction < directions; direction++)
                {
                    var turn = isClockwise ? GetUnitAngle(direction, directions) : GetWeaponAngle(direction, directions);
                    pictures.Add(FigureRenderer.Draw($"{name}_{direction:00}_{frame}", pose, turn, figure.Lean, true, settings));
                }
            }
        }
    }

    /// <summary>
    /// Returns the angle of a direction. For units, and for weapons with the attribute "clockwise", directions are numbered clockwise from z.
    /// </summary>
    private static float GetUnitAngle(int direction, int directions) => (directions / 4f - direction) * MathF.Tau / directions;

    /// <summary>Returns the angle of a direction. For weapons without "clockwise", directions are numbered counterclockwise from -x.</summary>
    private static float GetWeaponAngle(int direction, int directions) => MathF.PI + direction * MathF.Tau / directions;
}
