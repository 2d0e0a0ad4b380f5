import type { Holder } from '#common/sharing/functions.ts'

/** Whether somebody was let into the item itself, and can be taken out of it again. */
export const isAdded = ({ from, isKept }: Holder) => !from && !isKept
