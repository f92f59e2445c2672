/** The largest picture, sound or film of a task. */
export const MEDIA_TASK_MEGABYTES = 100

/** The longest recording. */
export const RECORDING_MEGABYTES = 50

/** The largest package of products. */
export const PACKAGE_MEGABYTES = 100
