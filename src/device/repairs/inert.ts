/** The properties of a view that is only there to be measured. A phone has no keyboard focus to keep out of it. */
export const inert: object = {};
