/** The game's palette for texts. `Color_1` to `Color_8` are made for light paper, `Color_11` to `Color_17` for dark ground. */
export class Color {
  static readonly Color_1 = '#ffffff';
  static readonly Color_2 = '#25703c';
  static readonly Color_3 = '#1e67b9';
  static readonly Color_4 = '#8b1eb9';
  static readonly Color_5 = '#be5e00';
  static readonly Color_6 = '#cd272b';
  static readonly Color_7 = '#cca800';
  static readonly Color_8 = '#666666';
  static readonly Color_11 = '#eff3ff';
  static readonly Color_12 = '#58e03d';
  static readonly Color_13 = '#3ed8ff';
  static readonly Color_14 = '#db4dff';
  static readonly Color_15 = '#ff8610';
  static readonly Color_16 = '#ff4f4f';
  static readonly Color_17 = '#fff000';

  /**
   * Static fields are set from top to bottom, so these names must stay below the numbered colours
   * they copy.
   */
  static readonly White = Color.Color_1;
  static readonly Green = Color.Color_2;
  static readonly Blue = Color.Color_3;
  static readonly Purple = Color.Color_4;
  static readonly Orange = Color.Color_5;
  static readonly Red = Color.Color_6;
  static readonly Yellow = Color.Color_7;
  static readonly Gray = Color.Color_8;
  static readonly Black = '#34343C';
  /**
   * The same colour as `Color_12`, but in capitals: the two strings are not equal.
   */
  static readonly LightGreen = '#58E03D';

  /**
   * Looks the field up by its name, so numbers without a colour, such as 9 or 18, give undefined.
   */
  static getStrColor(index: number | string): string | undefined {
    return (Color as unknown as Record<string, string>)[`Color_${index}`];
  }
  static getRumor(index: number | string): string {
    // Falls back to white, both for text that is no number and for a number without a colour.
    return (Number.isNaN(Number(index)) ? undefined : Color.getStrColor(index)) ?? Color.Color_1;
  }
  /** Colours of the item qualities 1 to 7, on light and on dark ground. */
  static getItemColor(quality: number): string | undefined {
    return quality >= 1 && quality <= 7 ? Color.getStrColor(quality) : undefined;
  }
  static getItemColor2(quality: number): string | undefined {
    // Relies on the dark palette being numbered ten higher: quality 3 gives `Color_13`.
    return quality >= 1 && quality <= 7 ? Color.getStrColor(quality + 10) : undefined;
  }
  static toNum(text: string): number {
    // Drops the leading `#`, which must be there, and reads the rest as hexadecimal: `#ffffff`
    // gives 16777215.
    return Number.parseInt(text.slice(1), 16);
  }
}
