/** Whether this build offers the assistant at all. */
export const ORLEK_UI_ENABLED =
  String(import.meta.env.VITE_ORLEK_UI_ENABLED ?? '')
    .trim()
    .toLowerCase() === 'true'
