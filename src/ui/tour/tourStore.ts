import {createStore, type StoreApi} from 'zustand';

export interface TourStepRecord {
  /** Steps are shown in the order of these numbers, which may have gaps. */
  order: number;
  name: string;
  text: string;
  /** The place of the marked element in the window. */
  measure: () => Promise<TourArea>;
}

export interface TourArea {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface TourState {
  /** Null while no tour runs. */
  currentStep: TourStepRecord | null;
  isLastStep: boolean;
  register: (step: TourStepRecord) => () => void;
  /** Starts at the named step, or at the first one. Without any step nothing starts. */
  start: (name?: string) => void;
  stop: () => void;
  goToNext: () => void;
  goToPrevious: () => void;
}

export function createTourStore(): StoreApi<TourState> {
  const steps = new Map<string, TourStepRecord>();
  const inOrder = () => [...steps.values()].sort((a, b) => a.order - b.order);

  return createStore<TourState>((set, get) => {
    const show = (step: TourStepRecord | undefined) =>
      set({currentStep: step ?? null, isLastStep: step !== undefined && step === inOrder().at(-1)});
    const move = (by: 1 | -1) => {
      const {currentStep} = get();
      if (!currentStep) return;
      const ordered = inOrder();
      const beside = ordered[ordered.findIndex(step => step.name === currentStep.name) + by];
      if (beside) show(beside);
    };

    return {
      currentStep: null,
      isLastStep: false,
      register: step => {
        steps.set(step.name, step);
        return () => {
          // A step that was drawn anew under the same name has already taken the place.
          if (steps.get(step.name) === step) steps.delete(step.name);
        };
      },
      start: name => show(name === undefined ? inOrder()[0] : steps.get(name)),
      stop: () => show(undefined),
      goToNext: () => move(1),
      goToPrevious: () => move(-1),
    };
  });
}
