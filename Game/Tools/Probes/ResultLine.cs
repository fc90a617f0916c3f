using System.Globalization;
using System.Text;

namespace Harrowdeep.Tools.Probes;

/// One JSON object on one line, field by field. Its numbers do not depend on how this program shows them to players.
public sealed class ResultLine
{
    readonly StringBuilder line = new();

    public ResultLine Text(string name, string value) => Add(name, Json.Write(value));

    public ResultLine Flag(string name, bool value) => Add(name, value ? "true" : "false");

    public ResultLine Number(string name, double value, string format = "0") =>
        Add(name, value.ToString(format, CultureInfo.InvariantCulture));

    /// The time of writing, to the second.
    public ResultLine Time() => Text("utc", Clock.Utc.ToString("yyyy-MM-ddTHH:mm:ssZ", CultureInfo.InvariantCulture));

    /// The same with all its digits.
    public ResultLine ExactTime() => Text("utc", Clock.Utc.ToString("o", CultureInfo.InvariantCulture));

    public override string ToString() => $"{{{line}}}";

    ResultLine Add(string name, string json)
    {
        if (line.Length > 0)
            line.Append(',');
        line.Append('"').Append(name).Append("\":").Append(json);
        return this;
    }
}
