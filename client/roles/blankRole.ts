/** What a role is before anybody has said more than its name. */
export const blankRole = { name: '', color: '#a855f7', preset: 'custom', permissions: {}, is_default: false }
