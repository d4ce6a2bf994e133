/** A band of light: bright where a value meets the centre, gone at the end of its range. */
export const BAND = /* glsl */ `
float band(float at, float centre, float range, float sharpness) {
  return pow(clamp(1.0 - abs(at - centre) / max(range, 0.0001), 0.0, 1.0), sharpness);
}`;
