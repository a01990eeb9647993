/*
 * Holds the demonstration's plans and services, and builds them with their texts when asked, in
 * the language of that moment.
 */
import { t } from '@/app/texts';

export interface InsurancePlan {
  label: string;
  /** By the month, as it is written: "29,90". */
  price: string;
  coverages: { label: string; coverage: number }[];
}

const amounts = {
  bronze: ['14,90', 50_000],
  silver: ['19,90', 100_000],
  gold: ['29,90', 150_000],
  platinum: ['49,90', 200_000],
  premium: ['79,90', 250_000],
} as const;

export type PlanKey = keyof typeof amounts;

/**
 * In the order in which the plans are written above, from the cheapest to the dearest.
 */
export const planKeys = Object.keys(amounts) as PlanKey[];

/**
 * Each risk is covered for the plan's one amount: gold costs "29,90" and gives four coverages of
 * 150000 each.
 */
export function getPlan(key: PlanKey): InsurancePlan {
  const [price, coverage] = amounts[key];
  const risks = ['fire', 'electrical', 'storm', 'liability'] as const;
  return {
    label: t(`modules.insurance.plans.${key}`),
    price,
    coverages: risks.map(risk => ({ label: t(`modules.insurance.risks.${risk}`), coverage })),
  };
}

/** What the assistance repairs. */
export const getServices = () =>
  (
    [
      ['electrician', 'bulb'],
      ['plumber', 'build'],
      ['locksmith', 'key'],
      ['appliances', 'cloudy'],
      ['pet', 'paw'],
    ] as const
  ).map(([key, icon]) => ({ label: t(`modules.insurance.services.${key}`), icon }));
