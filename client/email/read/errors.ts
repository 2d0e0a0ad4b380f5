import '#client/email/read/copy.ts'

const messages = {
  EMAIL_ATTACHMENT_CHANGED: 'This original attachment changed or cannot be previewed. Review the message again.',
  EMAIL_IMAGE_PREVIEW_UNAVAILABLE:
    'This image exceeds the preview limits or cannot be safely decoded. Download the original attachment.',
  EMAIL_INLINE_IMAGE_UNAVAILABLE: 'External image preview is unavailable.',
  EMAIL_TOO_LONG: 'This text is too long for an email.',
}

export const mailError = (code: keyof typeof messages) => Object.assign(new Error(messages[code]), { code })
