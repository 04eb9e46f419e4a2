/*
 * Builds a quadratic equation from two random integer roots, so an answer only has to be compared
 * with them. The constructor draws the roots, and each challenge draws a new leading factor.
 */
using System.Globalization;

namespace Tovari;

public static partial class MathUtils
{
    /// <summary>Asks for a root of a quadratic equation.</summary>
    public class Captcha
    {
        public int val1;
        public int val2;

        public Captcha()
        {
            // The upper limit is exclusive, so the roots start as 1 to 99.
            val1 = RandomUtils.RangeNonSync(1, 100);
            val2 = RandomUtils.RangeNonSync(1, 100);
            if (RandomUtils.RangeNonSync(0, 2) == 0)
                val2 = -val2;
        }

        /// <summary>Returns a quadratic equation with the solutions <see cref="val1"/> and <see cref="val2"/>.</summary>
        public string GetChallenge()
        {
            var a = RandomUtils.RangeNonSync(1, 15);
            // Expands a(x − val1)(x − val2): a = 2 with roots 3 and −5 gives 2x^2 + 4x - 30.
            var b = -a * (val1 + val2);
            var c = a * val1 * val2;
            return string.Create(CultureInfo.InvariantCulture, $"{a}x^2 {FormatTerm(b)}x {FormatTerm(c)} = 0, x = ?");
        }

        public bool IsSolution(int val) => val == val1 || val == val2;

        private static string FormatTerm(int term) =>
            (term < 0 ? "- " : "+ ") + Abs(term).ToString(CultureInfo.InvariantCulture);
    }
}
