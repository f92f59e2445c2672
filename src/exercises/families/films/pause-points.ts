import { onWatcherCleanup, reactive, ref, shallowRef, watch } from 'vue'
import { fetchDrawing, readDrawing } from '@/components/drawing/drawing'
import type { Choice, PausePoint } from './canvas-presentation'
import type { Film } from './film'

/** The film stops a second after a point's time. */
const isPassed = (point: PausePoint | undefined, position: number) => !!point && position - 1 > point.seconds

/** A picture that cannot be had makes its point a plain stop. */
async function fetchPicture({ svg, actions }: PausePoint) {
  if (!svg) return undefined
  try {
    const markup = await fetchDrawing(svg)
    readDrawing(markup)
    return { markup, actions }
  } catch (error) {
    console.warn(`The picture ${svg} cannot be shown`, error)
    return undefined
  }
}

/** Stops the film at each point in turn; the point's picture stands until the film plays again. */
export function usePausePoints(film: Film, points: PausePoint[]) {
  const areOn = ref(true)
  const picture = shallowRef<Awaited<ReturnType<typeof fetchPicture>>>()
  // Asked for ahead, so that each is there when the film stops.
  const pictures = points.map(fetchPicture)
  /** The point that is waited for. */
  let pauseNum = 0

  async function checkTime() {
    film.follow()
    const point = points[pauseNum]
    if (!point || !film.isPlaying || !areOn.value || !isPassed(point, film.position)) return
    film.pause()
    const reached = ++pauseNum
    // The line may have been down then.
    const fetched = (await pictures[reached - 1]) ?? (await fetchPicture(point))
    film.follow()
    if (!film.isPlaying && pauseNum === reached) picture.value = fetched
  }

  watch(
    () => film.isPlaying,
    (isPlaying) => {
      if (!isPlaying) return
      picture.value = undefined
      const timer = setInterval(checkTime, 100)
      onWatcherCleanup(() => clearInterval(timer))
    },
  )

  /** The points of a branch that is not taken are not waited for. */
  function choose({ pause_time }: Choice) {
    film.seek(Number(pause_time) || 0)
    while (isPassed(points[pauseNum], film.position)) pauseNum++
    film.start()
  }

  function waitAt(point: number) {
    film.pause()
    pauseNum = point
    film.seek(points[point]?.seconds ?? 0)
  }

  return reactive({
    areOn,
    picture,
    choose,
    previous() {
      if (pauseNum > 0) waitAt(pauseNum - 1)
    },
    next() {
      if (pauseNum >= points.length - 1) return
      waitAt((points[pauseNum]?.seconds ?? 0) <= film.position ? pauseNum + 1 : pauseNum)
    },
  })
}
