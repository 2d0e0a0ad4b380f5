/** Of a response that was corrected the newest counts: whoever adds up what people have sent asks for these. */
export const newestAnswers = { field: 'corrected_by' as const, texts: [''] }
