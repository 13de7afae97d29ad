// How often customers come and how long they wait, for each level of the ramen truck.
import { createHash } from 'node:crypto';

const policy = 'conserved-triplet-wave';
const wave = { shortMinimum: 2600, shortMaximum: 3900, budget: 19500 };
const patience = 15000;

const approval = {
  schemaVersion: 'truck0-runtime-balance.v2',
  status: 'approved-for-development-provisional',
  activationEligible: true,
  approvalId: 'CUSTOMER-FLOW-V2A-2026-09-06-PROVISIONAL',
  releaseApprovalStatus: 'multi-person-gameplay-playtest-required',
  sourceCandidateFingerprint: '42c926785e937847bfc547226b53d0e972b1463c25abf468cc27ae9f8e7817e2',
  sourceAuditEvidenceHash: 'c6e53df6554e31f1cdf07cac78198c00df7499e302ed3288b19c55c1a07205f6',
  shopCatalogFingerprint: 'd2307916ebe6411db98e4d0e0c425dcea8c7d571e32618a6aef3af808d699164',
};

const levels = Array.from({ length: 99 }, (_, i) => ({
  level: i + 1,
  arrivalModel: policy,
  baseWaveShortMinimumIntervalMilliseconds: wave.shortMinimum,
  baseWaveShortMaximumIntervalMilliseconds: wave.shortMaximum,
  baseWaveBudgetMilliseconds: wave.budget,
  warmupMeanIntervalMilliseconds: wave.budget / 3,
  mainMeanIntervalMilliseconds: wave.budget / 3,
  finaleMeanIntervalMilliseconds: wave.budget / 3,
  patienceMilliseconds: patience,
  timeoutPenalty: i + 1 < 5 ? 20 : 26, // only part of the fingerprints: it changes no run
  recipeComponentPatienceBonusMilliseconds: 0,
  teaPatienceBonusMilliseconds: 0,
}));

export default () => {
  const canonical = `schema=${approval.schemaVersion};status=${approval.status};approval=${approval.approvalId}`
    + `;release=${approval.releaseApprovalStatus};customer-flow=${policy}.v1`
    + `;candidate=${approval.sourceCandidateFingerprint};audit=${approval.sourceAuditEvidenceHash}`
    + `;catalog=${approval.shopCatalogFingerprint}`
    + levels.map(level => `|${Object.values(level).join(';')}`).join('');
  return { ...approval, configurationFingerprint: createHash('sha256').update(canonical).digest('hex'), levels };
};
