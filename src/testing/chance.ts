/** Numbers that look random and are the same for the same seed. */
export class Chance {
  constructor(private seed: number) {}

  between(least: number, most: number): number {
    this.seed = (Math.imul(this.seed, 1_103_515_245) + 12_345) & 0x7fff_ffff;
    return least + Math.floor((this.seed / 2_147_483_648) * (most - least + 1));
  }
}
