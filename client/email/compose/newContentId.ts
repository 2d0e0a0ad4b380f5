import { MAIL_INLINE_CID_DOMAIN } from '#common/email/read/contentIds.ts'

/** For a picture that stands among the words: by this the editor keeps its place, also while it loads. */
export function newContentId() {
  const random = Array.from(crypto.getRandomValues(new Uint8Array(32)), byte => byte.toString(16).padStart(2, '0'))
  return `ririda-${random.join('')}@${MAIL_INLINE_CID_DOMAIN}`
}
