/** The key of a setting, however a person or an older record has written it. */
export const settingKey = (value: unknown) => (typeof value === 'string' ? value.trim().toLowerCase() : '')
