/** The numbers or texts 0 and 1, true and false: whatever the platform has for yes and no. */
export type Flag = boolean | number | string | null | undefined;

export const isSet = (flag: Flag) => flag === true || Number(flag) === 1;
