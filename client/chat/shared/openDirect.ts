import { createDM } from '#client/chat/data.ts'

/** The conversation of the person with somebody else, which begins with this if there is none. */
export const openDirect = async (email: string) => (await createDM({ userId: email })).channel
