// Tests and pictures have also what is still being tried out: preview accounts alone see it.
process.env.VITE_ORLEK_UI_ENABLED ??= 'true'
