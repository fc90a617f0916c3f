#piece grain
// Thins things out pixel by pixel, so that whatever lies behind them needs no order.
float grain() { return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))); }

// A ship that comes into sight, or goes. Pixels go when all is painted: some graphics cards read pictures wrongly next to one that went before.
void thin(float gone) { if (grain() < gone) discard; }
