const tints = ['#3B82F6', '#EAB308', '#14B8A6', '#A855F7', '#F97316']

/** Neighbours have different colours. */
export const formTint = (place: number) => tints[place % tints.length]
