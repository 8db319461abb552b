/** A picture of dark and light squares, as the address of a file that can be saved. The phone draws its own shapes. */
export const drawModules = (_modules: boolean[][], _sizeOfEach: number): string | undefined => undefined;
