/** The part behind the "@" of the ids of pictures that people put into a mail here. Nothing has to answer there. */
export const MAIL_INLINE_CID_DOMAIN = 'inline.ririda.invalid'

/** Whether something can be the id by which the words of a mail name one of its files. Some programs leave out the "@" and what follows. */
export const isMailContentId = (id: unknown): id is string =>
  typeof id === 'string' && id.length <= 254 && /^[a-z\d.!#$&*+_=-]+(@[a-z\d.-]+)?$/i.test(id)

/** Whether it is the id of a picture that somebody has put in here. */
export const isOwnContentId = (id: unknown): id is string =>
  typeof id === 'string' &&
  /^ririda-[0-9a-f]{64}$/.test(id.replace(`@${MAIL_INLINE_CID_DOMAIN}`, '')) &&
  id.includes('@')
